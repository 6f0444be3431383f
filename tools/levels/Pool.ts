/*
 * Picks candidate wheels for a level's plan and ranks them by how stale or thin they would feel.
 * Wheels are sorted once by effort, so an index stands for difficulty; the search walks outward
 * from the wanted index, filters, then sorts by clash. The memory is shared with the caller, who
 * must move it to the level being made first, because recency and weights are measured from there.
 */
import type { LevelPlan } from './curve';
import type { Language } from './languages';
import type { Memory } from './Memory';
import { listAllowedWords, type Wheel } from './wheels';

/** Among so many wheels around the wanted effort one is looked for. */
const NEIGHBOURS = 120;

/** A board takes only so many of the rarer words. */
function countUsable(words: readonly string[], { easyWords }: Wheel, { rarerWords }: LevelPlan): number {
  const easy = words.filter((word) => easyWords.includes(word)).length;
  // With 7 easy words, 3 others and room for 2 rarer ones, 9 count.
  return easy + Math.min(rarerWords, words.length - easy);
}

/** Wheels of one kind from the easiest to the hardest. */
export class Pool {
  private readonly wheels: Wheel[];

  constructor(
    wheels: readonly Wheel[],
    private readonly language: Language,
    private readonly memory: Memory,
  ) {
    this.wheels = [...wheels].sort((a, b) => a.effort - b.effort);
  }

  /** Near the wanted effort, the ones first whose words the player has not seen for longest. */
  list(plan: LevelPlan, isWelcome: (wheel: Wheel) => boolean): Wheel[] {
    // Effort is clamped to 0 to 1, so the start is a real index: 0.25 among 201 wheels gives 50.
    const middle = Math.round(Math.min(1, Math.max(0, plan.effort)) * (this.wheels.length - 1));
    const near: { wheel: Wheel; clash: number }[] = [];
    for (let distance = 0; near.length < NEIGHBOURS && distance < this.wheels.length; distance++) {
      // Near either end one side runs out of the array; its undefined wheel is skipped below while
      // the other side goes on.
      for (const place of distance ? [middle - distance, middle + distance] : [middle]) {
        const wheel = this.wheels[place];
        if (!wheel || !isWelcome(wheel) || !this.canServe(wheel, plan)) continue;
        near.push({ wheel, clash: this.measureClash(wheel, plan) + distance / this.wheels.length });
      }
    }
    return near.sort((a, b) => a.clash - b.clash).map(({ wheel }) => wheel);
  }

  private canServe(wheel: Wheel, plan: LevelPlan): boolean {
    if (this.memory.knowsWheel(wheel.letters)) return false;
    const words = listAllowedWords(wheel, plan);
    const fresh = words.filter((word) => !this.memory.isRecent(word));
    // The last condition also guarantees a word of the shortest length, without which measureClash
    // would divide by zero or take the minimum of nothing.
    return (
      fresh.includes(wheel.mainWord) &&
      countUsable(words, wheel, plan) >= plan.leastWords &&
      countUsable(fresh, wheel, plan) + plan.recentWords >= plan.leastWords &&
      (plan.recentWords ? words : fresh).some((word) => word.length === wheel.shortestWord)
    );
  }

  private measureClash(wheel: Wheel, plan: LevelPlan): number {
    const words = listAllowedWords(wheel, plan);
    const weigh = (word: string) => this.memory.weigh(word);
    const seen = words.reduce((sum, word) => sum + weigh(word), 0) / words.length;
    const filler = Math.min(...words.filter((word) => word.length === wheel.shortestWord).map(weigh));
    const missing = Math.max(0, plan.wordCount - countUsable(words, wheel, plan));
    const longWords = words.filter((word) => word.length > this.language.shortestWord).length;
    // Planning 10 words with only 1 long one costs (6 - 1) * 0.8 + 1.5 = 5.5, enough to outweigh
    // much staleness.
    const thin = Math.max(0, plan.wordCount * 0.6 - longWords) * 0.8 + (longWords < 2 ? 1.5 : 0);
    const generous = plan.tag === 'bonus' ? words.length * 0.05 : 0;
    return seen + filler * 0.8 + weigh(wheel.mainWord) * 3 + missing * 0.25 + thin - generous;
  }
}
