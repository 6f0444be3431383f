/**
 * For platforms that allow no link to a web page, by source. A word in braces is a field of the company's record.
 * These are samples: the operator replaces them with texts of their own.
 */
export type LegalTexts = { default: string } & Record<string, string>;

const SAMPLE = 'SAMPLE TEXT. The operator of this game replaces it before publishing.';

export const privacyText: LegalTexts = {
  default: `${SAMPLE}

1. GENERAL
1.1. {legalName}, {address} ("{name}") is the controller of the data described here.

2. DATA
2.1. The game keeps your progress, your purchases, an id and facts about your device and how you play.

3. PURPOSES
3.1. They are used to run the game, to restore your progress, to show ads and to find faults.

4. DELETION
4.1. You can have your data deleted in the game's settings, or by writing to us.

5. CONTACT
5.1. {privacyEmail}`,
};

export const termsText: LegalTexts = {
  default: `${SAMPLE}

1. THE PROVIDER
1.1. The game is provided by {legalName} ("{name}"), {address}, registration number {registration}.

2. PAYMENTS
2.1. Coins and other items can be used only in the game, and have no value in money.

3. USE
3.1. The game is for your own entertainment. Do not cheat, and do not harm other players.

4. GOVERNING LAW
4.1. These terms are governed by the law of {jurisdiction}.

5. CONTACT
5.1. {supportEmail}`,
};

/** A word that the record lacks keeps its braces. */
export function fillIn(text: string, company: object): string {
  const fields = new Map(Object.entries(company));
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => fields.get(name) ?? placeholder);
}
