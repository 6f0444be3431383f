import { Messages } from '../../../bundles/Messages';
import { createParagraph } from '../../../scenes/windows/parts';
import { TurningWindow } from '../../../scenes/windows/TurningWindow';
import { forMode } from '../../../ui/layout/forMode';
import { defineStyles } from '../../../ui/styles/styles';
import { Button, matchLabels } from '../../../ui/widgets/Button';
import { IMAGES } from '../../../ui/widgets/buttonStyles';
import { vandrel } from '../../../vandrel';

const STYLE = defineStyles('UETConsentWindow', {
  text: { width: [600, 800, 900] },
  button: { width: 300, height: 110 },
});

/** Asks whether the store's ads may hear of purchases. Both answers can be changed here later. */
export class UETConsentWindow extends TurningWindow {
  override listBundles(): string[] {
    return ['about_window'];
  }

  override onWindowLoaded(): void {
    const buttons = [this.createButton('refuse', false), this.createButton('allow', true)];
    matchLabels(buttons);
    super.onWindowLoaded({
      name: 'uetconsentwindow',
      title: Messages.get('UETConsentWindow.title'),
      content: this.createContent(),
      buttons,
    });
  }

  protected createContent() {
    return createParagraph('UETConsentWindow.text', { width: forMode(STYLE.text.width) });
  }

  private createButton(answer: 'refuse' | 'allow', isGranted: boolean): Button {
    return new Button({
      ...STYLE.button,
      type: isGranted ? IMAGES.button_green : IMAGES.button_blue,
      text: Messages.get(`UETConsentWindow.${answer}`),
      onClicked: () => {
        vandrel.uetConsent!.setConsent(isGranted);
        this.close();
      },
    });
  }
}
