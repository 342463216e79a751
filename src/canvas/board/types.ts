import type { ReactNode } from "react";
import type { Store } from "../../base/store.ts";
import type { Artboard, Design, Layer, Point, Rect, View } from "../../design/records/index.ts";
import type { Editor, EditorState } from "../editor/editor.ts";
import type { ToolID } from "../editor/tool-list.ts";
import type { SpacingMeasure } from "./measurements.ts";

/** Where the pointer is and what is held with it. */
export interface Pointing {
  /** Pixels of the viewport element */
  readonly viewport: Point;
  /** Board pixels */
  readonly point: Point;
  /** 0..1; 0.5 for a mouse */
  readonly pressure: number;
  readonly alt: boolean;
  readonly shift: boolean;
  /** Ctrl or Cmd */
  readonly command: boolean;
  /** Every sample since the last move, the newest last: a pen sends several at once */
  readonly samples: readonly { readonly point: Point; readonly pressure: number }[];
}

/**
 * What runs between a press and its release. Every move is computed from the state at the press. Escape, Undo
 * and a lost pointer are the board's business: it shows the design of the press again and calls `cancel`.
 */
export interface Gesture {
  readonly kind: string;
  move?(at: Pointing): void;
  release?(at: Pointing): void;
  /** Takes back what the gesture shows outside the design. */
  cancel?(): void;
}

/** A gesture begins, null ends the press without one, undefined leaves the press to the next step. */
export type PressResult = Gesture | null | undefined;

export interface Press extends Pointing {
  readonly button: number;
  /** The value of a grab attribute of the overlay element that was pressed */
  grabbed(attribute: string): string | null;
  /** The topmost artboard under the pointer */
  readonly boardUnder: Artboard | null;
}

export interface CanvasTool {
  readonly id: ToolID;
  /** What the status line says while this is the current tool */
  readonly hint?: string | ((state: EditorState) => string);
  /** The press on the board itself, after the handles had their turn. */
  press?(board: Board, press: Press): PressResult;
  doubleClick?(board: Board, at: Pointing): boolean;
  hover?(board: Board, at: Pointing): void;
  /** A CSS cursor; undefined leaves it to the table of cursors. */
  cursor?(board: Board): string | undefined;
  /** True when the key was taken. */
  key?(board: Board, event: KeyboardEvent): boolean;
  /** The current tool changed to another one. */
  leave?(board: Board): void;
  /** Drawn over the board while this is the current tool, in viewport pixels. */
  Overlay?(props: { readonly board: Board }): ReactNode;
}

export interface BoardState {
  /** Viewport pixels */
  readonly size: { readonly w: number; readonly h: number };
  /** Guides that the running drag snapped to, board pixels */
  readonly snapLines: { readonly x?: number; readonly y?: number } | null;
  readonly measurements: readonly SpacingMeasure[];
  readonly hover: string | null;
  readonly guideHover: "x" | "y" | null;
  /** The layer marquee in board pixels */
  readonly marquee: Rect | null;
  readonly pointer: Point | null;
  readonly space: boolean;
  readonly alt: boolean;
  readonly panning: boolean;
  /** The view once it has been still for a moment */
  readonly settledView: View;
  /** What the running gesture shows, by its kind; its tool's overlay draws it */
  readonly preview: { readonly kind: string; readonly [field: string]: unknown } | null;
}

export interface Board {
  readonly editor: Editor;
  readonly state: Store<BoardState>;
  element(): HTMLElement | null;
  doc(): Design;
  activeBoard(): Artboard;
  selected(): readonly Layer[];
  single(): Layer | null;
  /** The same, unless a lock or its licence keeps it as it is */
  editable(): Layer | null;
  /** The tool's own state on this board, made on first use. */
  memory<State>(key: MemoryKey<State>): Store<State>;
  /** Forgets the drawn pictures of an artboard, or of all, and draws again. */
  redraw(boardID?: string): void;
  /** The drawn picture of an artboard, which may be half painted */
  picture(boardID: string): HTMLCanvasElement | null;
  /** What the screen shows at a point of the board, as red, green, blue and alpha; null before the artboard is drawn */
  pixelAt(artboard: Artboard, point: Point): Uint8ClampedArray | null;
}

/** Names a piece of a tool's state that outlives single presses. */
export interface MemoryKey<State> {
  readonly initial: State;
}

export const memoryKey = <State>(initial: State): MemoryKey<State> => ({ initial });
