import type { PictureRef } from "./picture.ts";
import type { TextStyle } from "./text.ts";

export interface BrandLogo {
  readonly id: string;
  readonly name: string;
  readonly src: PictureRef;
}

/** A small style record of the user's own that can dress an artboard. */
export interface BrandKit {
  readonly id: string;
  readonly name: string;
  readonly colours: readonly string[];
  /** Family names */
  readonly fonts: { readonly heading: string; readonly body: string; readonly accent?: string };
  readonly logos: readonly BrandLogo[];
  readonly styles: readonly TextStyle[];
}
