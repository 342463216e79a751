import type { Design, LayerPatch } from "../design/records/index.ts";
import type { ImageCache } from "./image-cache.ts";
import type { GradeRequest } from "./photo/graded-picture.ts";

/** A layer that could not be drawn as it should; the rest of the page is drawn all the same. */
export interface DrawProblem {
  readonly layerID: string;
  readonly kind: "missing-picture" | "missing-font" | "error";
  readonly message: string;
}

/** Everything that drawing an artboard depends on besides the artboard and the context. */
export interface RenderState {
  readonly doc: Design;
  readonly images: ImageCache;
  /** Draw no background */
  readonly transparent?: boolean;
  /** false: leave out what hangs over from neighbouring artboards */
  readonly spill?: boolean;
  /** Draw only these layers, without background and neighbours */
  readonly only?: ReadonlySet<string>;
  /** Also what hangs over the page's edges */
  readonly beyond?: boolean;
  /** In place of the carousel's own setting */
  readonly pageNumbers?: boolean;
  /** Layers left out, with what is clipped to them */
  readonly skip?: ReadonlySet<string>;
  /** Fields laid over layers before they are drawn */
  readonly overrides?: ReadonlyMap<string, LayerPatch>;
  /** Milliseconds; countdowns read it */
  readonly now?: number;
  /**
   * Set by drawings for the screen, never by files: big grades run in the background, and reduced preview
   * sizes are allowed meanwhile.
   */
  readonly asyncGrade?: boolean;
  /** Set by drawings for the screen: whether effects on so many pixels have to wait, since they would hold it up */
  readonly late?: (pixels: number) => boolean;
  /**
   * A gesture is moving layers: finished pictures of layers may be shown up to half a device pixel off. The
   * drawing that follows the gesture leaves it out.
   */
  readonly moving?: boolean;
  /** First pass: fills with what still needs grading */
  readonly collect?: Map<string, GradeRequest>;
  /** Second pass: the results, by grade key */
  readonly pregraded?: ReadonlyMap<string, HTMLCanvasElement>;
  /**
   * Raised by every step that had to make do with less than the finished thing: what is being made from it is
   * shown, but not kept. `late`: effects have to follow, since the screen couldn't wait; `lacking`: until then nothing
   * stands in for them.
   */
  readonly progress?: { unfinished: boolean; late?: boolean; lacking?: boolean };
  /** How many smart objects enclose this drawing */
  readonly smartDepth?: number;
  /** Told of layers that could not be drawn */
  readonly onProblem?: (problem: DrawProblem) => void;
}
