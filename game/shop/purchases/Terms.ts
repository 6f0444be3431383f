import { type Color, color, type Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { applyHover, onClick } from '../../ui/input/pointers';
import { HORIZONTAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Layout } from '../../ui/widgets/Layout';

declare module '../../ui/styles/colors' {
  interface Colors {
    TERMS_TEXT_COLOR: Color;
    TERMS_LINK_COLOR: Color;
  }
}

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TERMS_TEXT: FontStyle;
    TERMS_LINK_TEXT: FontStyle;
  }
}

// It stands on the shadow of a window without paper.
addEntries(COLORS, { TERMS_TEXT_COLOR: color(253, 235, 196), TERMS_LINK_COLOR: color(140, 214, 255) });
addEntries(FONTS, {
  TERMS_TEXT: { size: 34, color: COLORS.TERMS_TEXT_COLOR },
  TERMS_LINK_TEXT: { size: 34, color: COLORS.TERMS_LINK_COLOR },
});

const STYLE = defineStyles('Terms', { margin: 6 });

/** The line under an offer of a subscription, with links to the terms of service and the privacy policy. */
export class Terms extends Layout {
  constructor() {
    const and = generateOnlyText(` ${Messages.get('Terms.and')} `, FONTS.TERMS_TEXT!);
    const items = [
      createLink('Terms.TermsOfService', 'terms'),
      and,
      createLink('Terms.PrivacyPolicy', 'privacy'),
    ];
    super(items, { direction: HORIZONTAL, margin: STYLE.margin });
  }
}

/** Addresses and details of the business that publishes the game on this platform. */
export function findBusinessTerms() {
  const { config, info } = connector;
  const section = config[info.source as keyof typeof config] as { business?: string } | undefined;
  return config.terms?.[section?.business ?? config.business ?? ''];
}

function createLink(key: string, page: 'terms' | 'privacy'): Node {
  const link = generateOnlyText(Messages.get(key), FONTS.TERMS_LINK_TEXT!);
  onClick(link, () => {
    const address = findBusinessTerms()?.[page];
    if (address) connector.platform.openUrl(address);
  });
  applyHover(link);
  return link;
}
