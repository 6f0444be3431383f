/** A place of the island behind a level, drawn once for upright screens and once for wide ones. */
export interface Place {
  /** 820 x 1624: `UPRIGHT_SIZE` in `beaches.ts`. */
  upright(): string;
  /** 2400 x 1334: `WIDE_SIZE`. */
  wide(): string;
}
