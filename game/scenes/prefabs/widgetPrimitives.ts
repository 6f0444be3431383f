/*
 * Makes the widgets of the toolkit available as node types that a description can name. It works
 * by being loaded: the registrations run at import, and only CLICKS_ITSELF is exported. Each
 * factory reads its members through a MemberReader, has createChildren build the child nodes where
 * the widget holds a list of them, and returns the finished widget. Position, scale and the other
 * common properties are not read here, as registerPrimitive adds their setters to each type.
 */
import { Node, type Size } from '#engine';
import { throwAsync } from '../../core/errors';
import type { ScrollBarPadding } from '../../ui/scroll/ScrollBar';
import { ScrollView, type ScrollViewOptions } from '../../ui/scroll/ScrollView';
import { FONTS } from '../../ui/styles/fonts';
import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { EmText } from '../../ui/widgets/EmText';
import { FlexBox, type FlexDescriptor } from '../../ui/widgets/FlexBox';
import { GridLayout, type GridOptions } from '../../ui/widgets/GridLayout';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { HidingComponent } from '../../ui/widgets/HidingComponent';
import { Layout, type LayoutOptions } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { WrapGridLayout } from '../../ui/widgets/WrapGridLayout';
import type { BuildContext } from './BuildContext';
import { createChildren } from './build';
import { MemberReader } from './MemberReader';
import { property } from './nodeProperties';
import { type PropertyTable, registerComponent, registerPrimitive } from './registry';
import { resolveColor } from './values';

/** The toolkit is an earlier room than the prefabs and cannot register its widgets itself. */
function registerWidget(
  type: string,
  create: (read: MemberReader) => Node,
  properties: PropertyTable = {},
): void {
  // The common properties are copied during this call; the import of nodeProperties has filled
  // their table by then.
  registerPrimitive(type, properties, (description, context) =>
    create(new MemberReader(description, context)),
  );
}

/** For widgets with a click handler of their own, from which the one of all nodes would take the clicks. */
export const CLICKS_ITSELF: PropertyTable = { onClicked: {} };

registerComponent('HidingComponent', HidingComponent);

// The onClicked entry without a setter keeps the common one out, because registerPrimitive fills
// in only names that the type lacks.
registerWidget('button', createButton, CLICKS_ITSELF);

function createButton(read: MemberReader): Button {
  // Kept in a variable, as the text is needed again once the font is set.
  const text = read.text('text');
  const button = new Button({
    type: read.skin('buttonType'),
    text,
    width: read.value('width'),
    height: read.value('height'),
    onClicked: read.handler('onClicked'),
    filter: read.handler<NonNullable<ButtonSettings['filter']>>('filter'),
    disabled: read.value('disabled'),
    icons: read.icons('icons'),
    iconScale: read.value('iconScale'),
    content: read.node('content'),
    contentOff: read.node('contentOff'),
  });
  const font = read.font('font');
  // An empty text still counts here; only a missing one skips the font. The button already exists
  // with its text, so the font goes to the button and to its content before the text is set once
  // more.
  if (font && text !== undefined) {
    button.font = font;
    if (button.content instanceof TextWithIcon) button.content.setFont(font);
    button.setString(text);
  }
  return button;
}

registerWidget(
  'helpButton',
  (read) => {
    const button_png = read.asset<never>('src');
    const button_on_png = read.asset<never>('srcOn');
    // One picture of the two is enough to replace the transparent skin.
    const hasPictures = button_png || button_on_png;
    return new HelpButton({
      type: hasPictures ? { button_png, button_on_png } : BUTTON_STYLE.Images.help_button_transparent,
      callback: read.handler('onClicked'),
    });
  },
  CLICKS_ITSELF,
);

registerWidget('textWithIcon', (read) => {
  // Font and icons stand after the spread, so they win over members of the same name in `options`.
  const text = new TextWithIcon(read.text('src') ?? '', {
    ...read.literal<object>('options'),
    font: read.font('font'),
    icons: read.icons('icons'),
  });
  const box = read.value<Partial<Size>>('fitTo');
  if (box) text.fitTo(box.width, box.height);
  return text;
});

// Without a font of its own the text takes FONTS.TEXT. emColor and fitTo are properties and not
// constructor options, so they are applied to the finished node.
registerWidget('emText', (read) => new EmText(read.text('src') ?? '', read.font('font') ?? FONTS.TEXT!), {
  emColor: {
    setter: (node, value, context) => (node as EmText).setEmColor(resolveColor(value, context)),
  },
  fitTo: property<Partial<Size>, EmText>((text, { width, height }) => text.fitTo(width, height)),
});

registerWidget('layout', (read) => {
  const options: LayoutOptions = {
    direction: read.direction('direction'),
    margin: read.value('margin'),
    onlyVisible: read.literal('onlyVisible'),
    reversed: read.literal('reversed'),
    padding: read.value('padding'),
    dimensions: read.value('dimensions'),
  };
  const layout = new Layout(createChildren(read.description, read.context), options);
  // Reads the direction anew, then reshapes the enclosing layouts from the inside out, so that a
  // change of size here reaches them. The walk ends at the first parent that is not a Layout.
  const followTurn = () => {
    layout.setOptions({ direction: read.direction('direction') });
    for (let around = layout.parent; around instanceof Layout; around = around.parent) around.reshape();
  };
  // Only a layout whose direction is written as 'roomy' gets the handler; the others keep the
  // direction they were built with.
  if (read.value('direction') === 'roomy') Object.assign(layout, { onResize: followTurn });
  return layout;
});

registerWidget('flexbox', (read) => {
  // A copy of the context, so that the mapping below does not leak into the one that the reader
  // uses.
  const context: BuildContext = {
    ...read.context,
    // FlexBox takes descriptors and not bare nodes, so each built child is paired with its flex
    // value.
    mapFunc: (item, { flex }) => ({ item, flex }) as FlexDescriptor,
  };
  return new FlexBox(createChildren<FlexDescriptor>(read.description, context), {
    direction: read.direction('direction'),
    margin: read.literal('margin'),
    width: read.literal('width'),
    height: read.literal('height'),
    padding: read.literal('padding'),
  });
});

/**
 * Both grid types take the same options, so a member added here reaches the two of them.
 */
function readGrid(read: MemberReader): GridOptions<never> {
  return {
    columns: read.value('columns'),
    reverseRows: read.literal('reverseRows'),
    ascZOrder: read.literal('ascZOrder'),
    margin: read.value('margin'),
    padding: read.value('padding'),
    fitToBox: read.value('fitToBox'),
    centerLastRow: read.literal('centerLastRow'),
  };
}

registerWidget(
  'grid',
  (read) => new GridLayout(createChildren(read.description, read.context), readGrid(read)),
);

registerWidget(
  'wrapGridLayout',
  (read) => new WrapGridLayout(createChildren(read.description, read.context), readGrid(read)),
);

/**
 * A missing or unknown direction finds no entry, and the view is then created with an undefined
 * one.
 */
const SCROLL_DIRECTIONS: Record<string, number> = {
  vertical: ScrollView.DIR_VERTICAL,
  horizontal: ScrollView.DIR_HORIZONTAL,
};

registerWidget('scrollview', (read) => {
  // Without children the view gets an empty node as its content. From the second child on they are
  // reported and not put into the view.
  const [content = new Node(), ...others] = createChildren(read.description, read.context);
  if (others.length) throwAsync('ScrollView can have only one child');
  // These switches are on unless the description says false; a missing member, null or 0 counts as
  // on.
  const isOn = (name: string) => read.literal(name) !== false;
  const customScrollbar = read.literal<{ image?: unknown }>('customScrollbar');
  // A reader works on a description, so the picture is wrapped in a small one of its own to be
  // resolved like any other asset.
  const image = customScrollbar && new MemberReader({ image: customScrollbar.image }, read.context);
  const view = new ScrollView(content, {
    direction: SCROLL_DIRECTIONS[read.literal<string>('direction') ?? ''],
    scrollBarEnabled: isOn('scrollBarEnabled'),
    mouseScroll: isOn('mouseScroll'),
    dock: isOn('dock'),
    clipping: isOn('clipping'),
    childrenVisibility: read.literal('childrenVisibility'),
    outOfBoundaryScale: read.literal('outOfBoundaryScale'),
    customScrollbar: customScrollbar && { ...customScrollbar, image: image!.asset<never>('image') },
  } satisfies ScrollViewOptions);
  const size = read.value<Partial<Size>>('contentSize');
  // A missing or zero side keeps the size that the view got from its constructor.
  if (size) view.setContentSize(size.width || view.width, size.height || view.height);
  const padding = read.literal<ScrollBarPadding>('barPadding');
  if (padding) view.setBarPadding(padding);
  // Comes last, so that the upper left corner is taken with the final size and bar padding.
  view.scrollTo(ScrollView.SCROLLS.UPPER_LEFT);
  return view;
});
