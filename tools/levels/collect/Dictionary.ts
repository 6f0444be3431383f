import type { LanguageCode } from '../languages';
import { foldLetters } from './foldLetters';

/** The valid words of a language as they stand on a wheel, and which of them are forms of which. */
export class Dictionary {
  /** Every valid word in every form. Nobody uses most of them. */
  readonly words = new Set<string>();
  /** What the dictionary itself marks as vulgar or derogatory. */
  readonly rudeWords = new Set<string>();
  /** What the dictionary itself marks as common. */
  readonly commonWords = new Set<string>();
  private readonly forms = new Map<string, Set<string>>();

  constructor(private readonly language: LanguageCode) {}

  add(base: string, forms: Iterable<string> = []): void {
    const word = foldLetters(base, this.language);
    const known = this.forms.get(word) ?? new Set([word]);
    this.forms.set(word, known);
    for (const form of forms) known.add(foldLetters(form, this.language));
    for (const form of known) this.words.add(form);
  }

  /** With the word itself, also where the dictionary lacks it. */
  listForms(base: string): Iterable<string> {
    return this.forms.get(base) ?? [base];
  }

  /** Words that are only a form of another one: "ging", but not "rose". */
  listMereForms(): Set<string> {
    const derived = [...this.forms].flatMap(([base, forms]) => [...forms].filter((form) => form !== base));
    return new Set(derived.filter((form) => (this.forms.get(form)?.size ?? 0) <= 1));
  }
}
