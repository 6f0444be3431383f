import { expect, test } from 'vitest';
import { scaleSizes, updateSizes } from './scaling';
import { styles } from './styles';

test('a record that several hold is scaled once, and what is no size is left alone', () => {
  const stroke = { size: 3 };
  const table = {
    title: { size: 40, stroke },
    text: { size: 30, stroke, scale: 0.5, color: { r: 10, g: 20, b: 30, a: 40 } },
    shadow: { direction: { width: 0, height: -4 } },
    list: { direction: 1, margin: [10, 20, 20], places: [{ x: 5 }, { x: 6 }] },
    SKIP_RESOLUTION: { padding: 0.3 },
  };
  scaleSizes([table], 2);
  expect(table).toEqual({
    title: { size: 80, stroke: { size: 6 } },
    text: { size: 60, stroke: { size: 6 }, scale: 0.5, color: { r: 10, g: 20, b: 30, a: 40 } },
    shadow: { direction: { width: 0, height: -8 } },
    list: { direction: 1, margin: [10, 20, 20], places: [{ x: 10 }, { x: 12 }] },
    SKIP_RESOLUTION: { padding: 0.3 },
  });
  expect(table.title.stroke).toBe(table.text.stroke);
});

test('sizes come out whole also at scale 1', () => {
  const table = { half: 0.5, less: 0.4, more: 2.5, below: -2.5 };
  scaleSizes([table], 1);
  expect(table).toEqual({ half: 1, less: 0, more: 3, below: -2 });
});

test('the tables are fitted once in a run', () => {
  updateSizes(2);
  updateSizes(2);
  expect(styles.SCENE_HEIGHT).toBe(2668);
  expect(styles.FONTS.TEXT!.size).toBe(80);
  expect(styles.DECORATORS.IMAGE_FONT_STROKE).toEqual({ color: styles.COLORS.BLACK_STROKE, size: 2 });
});
