import { Messages } from '../../bundles/Messages';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { CheckBox } from '../../ui/widgets/CheckBox';
import type { ShareCheckBoxModel } from './ShareCheckBoxModel';

const STYLE = defineStyles('ShareCheckBox', { margin: 15, padding: 0 });

export class ShareCheckBox extends CheckBox {
  constructor(private readonly model: ShareCheckBoxModel) {
    const font = model.window.withBg ? FONTS.WINDOW_TEXT : FONTS.WHITE_TEXT;
    super({
      isSelected: model.isSelected(),
      onChange: (isSelected) => model.onChange(isSelected),
      label: { text: Messages.get('Share'), font, clickable: true },
      styles: STYLE,
    });
    this.setCascadeOpacityEnabledRecursively();
  }

  updateState(): void {
    this.setSelected(this.model.isSelected());
  }
}
