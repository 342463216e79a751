import type { Drag, Mark, Spot } from "../stage/marks/mark.ts";

/** What the hand does on the stage in place of selecting and moving, until it is left */
export interface StageTool {
  /** Stands at the foot of the stage. */
  readonly hint: string;
  /** Its own lines and handles over the picture */
  marks(): readonly Mark[];
  click?(event: PointerEvent): void;
  /** The pointer moves without a button. True when the marks have to be drawn anew. */
  hover?(spot: Spot, event: PointerEvent): boolean;
  /** A press on the picture; what it gives follows the pointer. */
  press?(event: PointerEvent): Drag | undefined;
  /** A press that works from the first pixel on, also with Alt, as brushes do */
  stroke?(event: PointerEvent): Drag | undefined;
  /** The mouse wheel, which otherwise zooms */
  wheel?(isUp: boolean): void;
  /** Keys have their turn here first; true when the tool took the key. */
  key?(chord: string): boolean;
}
