/*
 * Presses an error notice that has been frozen just as it starts to leave, and lifts the second
 * press only after the notice is gone. The window with the error's message must show all the same,
 * and a press of back ends the run.
 */
import { play } from '../../../tests/game';

const ERROR = 'A sample of an error';

play(
  'a tester reads what went wrong, also when the notice leaves from under the finger',
  { entry: 'reported-error', expectedErrors: new RegExp(ERROR) },
  async (player) => {
    const { page } = player;
    /** The notice leaves, and time stands still until the finger lies on it. */
    const catchNotice = (text: string) => {
      const notice = globalThis.vandrel?.Scenes.GetRunningScene()?.children.find(
        (node) => node instanceof vandrel.NotificationView && node.model.current?.msg === text,
      ) as InstanceType<typeof vandrel.NotificationView> | undefined;
      // A notice that is still moving is passed over, so the leaving begins from rest.
      if (!notice?.shown || notice.getNumberOfRunningActions()) return undefined;
      notice.hide();
      engineLibrary.director.scheduler.setTimeScale(0);
      return [eyes.locate(notice.content)];
    };
    const [spot] = await player.waitFor('sees the notice', catchNotice, ERROR);
    await page.mouse.move(spot!.x, spot!.y);
    // The second press of an impatient finger opens no second window.
    await page.mouse.down();
    await page.mouse.up();
    await page.mouse.down();
    // Time runs on at fourfold speed while the finger is still down, so the release below comes
    // after the notice has gone.
    await page.evaluate(() => engineLibrary.director.scheduler.setTimeScale(4));
    await player.waitFor('waits until it has left', () => !vandrel.notification.current, null);
    await page.mouse.up();
    await player.sees(`Message: Uncaught Error: ${ERROR}`);
    await player.pressesBack();
  },
);
