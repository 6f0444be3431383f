/*
 * Supplies the texts, skeleton and speaker of a message window and handles its play button. The
 * property source picks the texts by platform edition and names the person, whom the controller
 * then looks up through the shared node. install and uninstall pass the same components object, so
 * what was registered is what gets removed.
 */
import {
  bundles,
  ComponentMap,
  Level,
  Messages,
  MessageWindowController,
  MessageWindowText,
  type Persons,
  Prefab,
  ScriptComponent,
  type VirtualJson,
  vandrel,
} from '#game';

/** These editions get no new levels. */
const isComplete = () => connector.platform.oneOf(connector.DIGITAL, connector.DIGITALWEB);

class AllDoneWindowPropertySource extends ScriptComponent {
  getTitle(): string {
    return Messages.get(isComplete() ? 'AllDoneWindow.title.complete' : 'AllDoneWindow.title');
  }

  getText(): string {
    return Messages.get(isComplete() ? 'AllDoneWindow.text.complete' : 'AllDoneWindow.text');
  }

  getSkeleton(): VirtualJson | undefined {
    return bundles.all_done_window!.jsons.all_done_window_json;
  }

  getPerson(): Persons {
    return { role: 'hero', emotion: 'happy' };
  }
}

class AllDoneWindowText extends MessageWindowText {
  protected readonly widths = [490, 753, 753];
  protected readonly height = 400;
}

class AllDoneWindowController extends MessageWindowController {
  protected getPerson(): Persons {
    // Both components must sit on the same node: without the property source there, this call
    // throws.
    return ComponentMap.get(this.node, AllDoneWindowPropertySource)!.getPerson();
  }

  onPlayClicked(): void {
    this.closeWindow();
    // The window is told to close first, and only then is the play button brought into focus.
    vandrel.focusManager.display({
      focus: 'PlayButton',
      stack: true,
      action: (next) => Level.WantsToPlay(next),
    });
  }
}

const components = { AllDoneWindowPropertySource, AllDoneWindowText, AllDoneWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
