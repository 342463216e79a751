/**
 * The public key of those who make releases, as PEM. Whoever ships the studio puts theirs here (`npm run release` makes a
 * pair); without one no update is trusted, so none is looked for.
 */
export const releaseKey = "";
