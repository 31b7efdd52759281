import LinkifyIt from 'linkify-it';
import topLevelDomains from 'tlds';

interface Options {
  /** Also bare IP addresses. */
  enableIP?: boolean;
  enableEmail?: boolean;
  /** Top-level domains beside the published ones. */
  unlistedDomain?: string[];
}

/** Finds what can be opened in a text that people have written. */
export function createLinkMatcher({ enableIP = false, enableEmail = true, unlistedDomain = [] }: Options = {}) {
  return (
    new LinkifyIt({ fuzzyLink: true, fuzzyIP: enableIP, fuzzyEmail: enableEmail })
      .tlds([...topLevelDomains, ...unlistedDomain])
      // No phone can open an address without its scheme.
      .add('//', null)
  );
}

const matcher = createLinkMatcher({ enableIP: true });

export interface TextPiece {
  text: string;
  /** What opens when it is pressed. */
  address?: string;
}

/** The text in pieces, each a link or what stands between two. */
export function splitLinks(text: string): TextPiece[] {
  const pieces: TextPiece[] = [];
  let end = 0;
  for (const { index, lastIndex, text: link, url } of matcher.match(text) ?? []) {
    if (index > end) pieces.push({ text: text.slice(end, index) });
    pieces.push({ text: link, address: url });
    end = lastIndex;
  }
  if (end < text.length) pieces.push({ text: text.slice(end) });
  return pieces;
}
