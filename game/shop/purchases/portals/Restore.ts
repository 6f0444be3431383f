import { Node } from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { createLoop } from '../../../media/animations/skeletons';
import { CENTER } from '../../../scenes/components/alignments';
import { applyHover, onClick } from '../../../ui/input/pointers';
import { fitToBox } from '../../../ui/layout/fitting';
import { drawUnderline, generateOnlyText } from '../../../ui/text/texts';
import { vandrel } from '../../../vandrel';
import { type RestoreOptions, restorePurchases } from '../RestorePurchasesButton';

/** Apple asks for such a link wherever something is sold that lasts. */
export class Restore extends Node {
  private readonly text: Node;
  private spinner?: Node;

  constructor({ font, underline, onFound }: RestoreOptions) {
    super();
    const text = generateOnlyText(Messages.get('SettingsWindow.RestorePurchases'), font);
    this.text = text;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(text.width, text.height);
    this.addChild(text);
    text.setAlignment(CENTER);
    text.addChild(drawUnderline(text, { ...underline, x: text.width / 2, y: 0 }));
    onClick(this, () => this.restore(onFound));
    applyHover(this);
  }

  private restore(onFound: () => void): void {
    if (this.spinner) return;
    this.setBusy(true);
    restorePurchases((answer) => {
      if (!this.running) return;
      this.setBusy(false);
      if (answer !== 'nothing') onFound();
      else vandrel.centerHint.createTextHint(Messages.get('Restore.nothing'));
    });
  }

  private setBusy(isBusy: boolean): void {
    this.text.setVisible(!isBusy);
    this.spinner?.removeFromParent();
    this.spinner = isBusy ? createLoop(bundles.main!.jsons.wait_json!, 'idle') : undefined;
    if (!this.spinner) return;
    fitToBox(this.spinner, { height: this.height });
    this.addChild(this.spinner);
    this.spinner.setAlignment(CENTER);
  }
}
