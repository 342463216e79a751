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
  /** Keys have their turn here first; true when the tool took the key. */
  key?(chord: string): boolean;
}
