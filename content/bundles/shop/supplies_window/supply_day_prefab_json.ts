/*
 * Lays out the card of one day: a plate, a highlight, the parcel and a title. The parameters pass
 * through to SupplyDayPropertySource, which answers for the looks, and the callback goes to
 * SupplyDayController. That controller finds selection, box and dayTitle by name among the direct
 * children, so they must keep both name and level.
 */
import { CENTRED } from '../../../kit/prefab';

const bundle = 'supplies_window';
const source = '#SupplyDayPropertySource';
/**
 * Spread into both the background and the highlight, which therefore cover each other exactly.
 */
const plate = { type: 'scale9', contentSize: '#params.plateSize', components: CENTRED };
const at = (alignment: string) => ({ AlignmentComponent: { alignment } });

/**
 * The parameters that are null up to onSelect come from the window; the rest are defaults a card
 * may override. The visibility of the highlight is only its first state, as the controller
 * switches it later.
 */
export default {
  params: {
    day: null,
    size: null,
    plateSize: null,
    stage: null,
    selectedDay: null,
    onSelect: null,
    lineBreak: false,
    titleFont: 'WINDOW_SMALL_TEXT',
    lineHeight: null,
    boxAlignment: { x: { align: 'center' }, y: { align: 'center', dy: 28 } },
    titleAlignment: { x: { align: 'center' }, y: { align: 'bottom', dy: 20 } },
  },
  content: {
    contentSize: '#params.size',
    components: {
      SupplyDayPropertySource: {
        day: '#params.day',
        stage: '#params.stage',
        selectedDay: '#params.selectedDay',
        size: '#params.size',
        title: 'Supplies.day',
        lineBreak: '#params.lineBreak',
        titleFont: '#params.titleFont',
        lineHeight: '#params.lineHeight',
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
        components: at('#params.boxAlignment'),
      },
      {
        if: `${source}.showTitle`,
        type: 'text',
        name: 'dayTitle',
        src: `${source}.getTitle`,
        font: `${source}.getTitleFont`,
        alignment: 'center',
        fitTo: `${source}.getTitleFitTo`,
        components: at('#params.titleAlignment'),
      },
    ],
  },
};
