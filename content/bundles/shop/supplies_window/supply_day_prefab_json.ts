import { CENTRED } from '../../../kit/prefab';

const bundle = 'supplies_window';
const source = '#SupplyDayPropertySource';
const plate = { type: 'scale9', contentSize: '#params.size', components: CENTRED };
const at = (x: object, y: object) => ({ AlignmentComponent: { alignment: { x, y } } });

export default {
  params: { day: null, size: null, stage: null, selectedDay: null, onSelect: null },
  content: {
    contentSize: '#params.size',
    components: {
      SupplyDayPropertySource: {
        day: '#params.day',
        stage: '#params.stage',
        selectedDay: '#params.selectedDay',
        title: 'Supplies.day',
      },
      SupplyDayController: { onSelect: '#params.onSelect' },
    },
    children: [
      { ...plate, src: { bundle, frame: 'day_bg_png' } },
      {
        ...plate,
        name: 'selection',
        src: { bundle, frame: 'selected_png' },
        visible: `${source}.isSelected`,
      },
      {
        type: 'spine',
        name: 'box',
        src: { bundle, json: 'box_json' },
        skin: `${source}.getBoxSkin`,
        animation: `${source}.getBoxAnimation`,
        components: at({ align: 'center' }, { align: 'center', dy: 20 }),
      },
      {
        if: `${source}.showTitle`,
        type: 'text',
        name: 'dayTitle',
        src: `${source}.getTitle`,
        font: 'WINDOW_SMALL_TEXT',
        fitTo: { width: 140 },
        components: at({ align: 'center' }, { align: 'bottom', dy: 14 }),
      },
    ],
  },
};
