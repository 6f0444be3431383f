import { vandrel } from '../../vandrel';
import { Exp } from './Exp';

/** Keeps the counter of the current location at hand as `vandrel.exp`. */
export const ExpHelper = {
  main: undefined as Exp | undefined,

  Initialize(): void {
    ExpHelper.main = new Exp();
    vandrel.exp = ExpHelper.main;
  },

  Switch(locationId: string | number): void {
    const { locationConfig } = vandrel.meta.getLocationMeta(locationId);
    if (vandrel.exp !== ExpHelper.main) vandrel.exp.destructor();
    if (!locationConfig.withOwnGameLevel) {
      vandrel.exp = ExpHelper.GetMainInstance();
      return;
    }
    vandrel.exp = new Exp(locationConfig);
    vandrel.exp.load();
  },

  GetMainInstance(): Exp {
    return ExpHelper.main!;
  },
};
