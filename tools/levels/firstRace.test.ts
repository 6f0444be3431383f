import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ScoreBarRewardWindow } from '../../game/features/score_bar';
import { Level } from '../../game/levels/model/Level';
import { pass } from '../../game/testing/startGame';
import { vandrel } from '../../game/vandrel';
import { Player } from '../../game/words/testing/Player';
import { FIRST_RACE } from './curve';
import { Lexicon } from './Lexicon';
import { LANGUAGES, type LanguageCode } from './languages';
import { parseEpisodes } from './puzzle';
import { unfoldLevel } from './unfold';
import { pathOf } from './wordLists';

const races = (Object.keys(LANGUAGES) as LanguageCode[]).flatMap((code) =>
  [1, 2, 3].map((race): [LanguageCode, number] => [code, FIRST_RACE + race]),
);

test.each(races)(
  'in "%s" the race of level %i is won also by who begins with the short words',
  (code, place) => {
    const player = new Player({ level: place, hasAds: true });
    const level = new Level(0, place - 1);
    const [first] = parseEpisodes(readFileSync(pathOf(code, 'levels'), 'utf8'));
    const content = unfoldLevel(first![place - 1]!, place - 1, Lexicon.read(code));
    level.setupContent = () => Object.assign(level, { content });
    const { board } = player.opens(level);
    const findPrize = () => vandrel.focusManager.findWindow(ScoreBarRewardWindow);
    for (const word of [...content.words].reverse()) {
      if (findPrize()) break;
      player.joins(word);
      pass(3000);
    }
    expect([findPrize() !== undefined, board.isComplete()]).toEqual([true, false]);
  },
);
