import { createStore, type Store } from "../../base/store.ts";
import type { TextEdit } from "../../commands/edit-target.ts";
import { type LayerPointMapping, layerPointMapping } from "../../design/layer-space.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Artboard, Design, Layer, Point, TextRun, View } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { withCommonStyle } from "../../design/text/common-style.ts";
import {
  insertRuns,
  layerRuns,
  packRuns,
  type RunStylePatch,
  replaceRunRange,
  restyleRunRange,
  runStyleAt,
  runsWithin,
  textOfRuns,
} from "../../design/text/runs.ts";
import { caretAt, lineEndsAt, offsetOnLine, placeAtPoint } from "../../render/text/caret.ts";
import { scaleTextMetrics } from "../../render/text/fill-fit.ts";
import { layoutTextLayer } from "../../render/text/layout.ts";
import type { TextLayout } from "../../render/text/text-layout.ts";
import type { Board } from "../board/types.ts";
import { memoryKey } from "../board/types.ts";
import { readWords, writeWords } from "./formatted-text.ts";
import { isNewText, newWords } from "./new-words.ts";
import { oldWordsElsewhere } from "./old-words.ts";
import { typedChange } from "./typed-change.ts";

/** Offsets in the typed text; the caret stands at `focus`, Shift keeps `anchor`. */
export interface TextSelection {
  readonly anchor: number;
  readonly focus: number;
  /** Of the layout, where the caret's place is the end of one line and the start of the next */
  readonly line?: number | undefined;
  /** The letters that an input method is still composing */
  readonly composed?: readonly [start: number, end: number];
}

/** The text being edited as it stands on the board. */
export interface EditedText {
  readonly artboard: Artboard;
  /** As it is drawn */
  readonly layer: Layer;
  readonly runs: readonly TextRun[];
  readonly text: string;
  readonly layout: TextLayout;
  readonly space: LayerPointMapping;
}

/** What an input method is composing */
interface Composing {
  readonly start: number;
  readonly length: number;
  /** As it was before the first letter */
  readonly design: Design;
  readonly text: string;
}

/** Where the caret stood when a design was last typed into: Undo and Redo put it back. */
const carets = new WeakMap<Design, TextSelection>();

/** Said when a countdown or a date hides what was just typed */
const hiddenWords =
  "This text goes on showing its date. Choose “Not linked” under Smart book block to see your own words.";

/** Milliseconds without typing after which an undo step of its own begins */
const typingPause = 1000;

/**
 * One edit of a text in place. An unseen field takes what is typed; the text itself, its caret and its selection
 * are drawn from the layout, so that no letter moves when the edit begins or ends.
 */
export function createTextSession(board: Board, id: string, field: HTMLTextAreaElement) {
  const { editor } = board;
  const start = edited(board, id);
  const selection: Store<TextSelection> = createStore({ anchor: 0, focus: start?.text.length ?? 0 });
  let typedAt = Number.NEGATIVE_INFINITY;
  /** Letters that come one after another are one step, and so are those that go. */
  let typing: "in" | "out" | null = null;
  let shown = board.doc();
  let composing: Composing | null = null;
  /** Where Up and Down aim at, in pixels of the box */
  let column: number | null = null;
  let finished = false;
  /** The running step has changed the words. */
  let written = false;
  /** A colour or a size is being dragged. */
  let dragging = false;
  /** Before the view followed the caret, and where it has followed to */
  let leftView: View | null = null;
  let followedView: View | null = null;

  // On a path there is no place for a caret.
  if (start?.layer.textPath) editor.preview(id, { textPath: undefined });
  field.value = start?.text ?? "";
  select(0, field.value.length);
  /** What is first typed into a new text belongs to the step that brought it: nobody undoes a text to stand-in words. */
  let isNew = isNewText(id, start?.text, editor.history.store.past.at(-1));
  if (isNew) editor.history.cancel();
  else editor.checkpoint();

  function select(anchor: number, focus: number, line?: number): void {
    const backward = focus < anchor;
    field.setSelectionRange(
      Math.min(anchor, focus),
      Math.max(anchor, focus),
      backward ? "backward" : "forward",
    );
    readSelection();
    const now = selection.get();
    if (now.line !== line) selection.set({ ...now, line });
  }

  function readSelection(): void {
    const { selectionStart, selectionEnd, selectionDirection } = field;
    const backward = selectionDirection === "backward";
    const anchor = backward ? selectionEnd : selectionStart;
    const focus = backward ? selectionStart : selectionEnd;
    const composed = composing?.length
      ? ([composing.start, composing.start + composing.length] as const)
      : undefined;
    const now = selection.get();
    if (anchor === now.anchor && focus === now.focus && !composed && !now.composed) return;
    column = null;
    selection.set({ anchor, focus, composed });
  }

  function show(runs: readonly TextRun[]): void {
    const now = edited(board, id);
    if (!now) return;
    const { field: bound } = now.layer.bind ?? {};
    const keepsBinding = bound === "countdown" || bound === "release";
    // A date would go on hiding what is typed.
    if (keepsBinding) editor.preview(id, { ...editor.state.get().overrides[id], bind: undefined });
    const { text, runs: packed } = packRuns(runs);
    const patch = { text, runs: packed, ...(!keepsBinding && now.layer.bind && { bind: undefined }) };
    editor.live(updateLayers(board.doc(), now.artboard.id, [id], patch));
    shown = board.doc();
    written = true;
  }

  /** What was done so far is a step of the design's own history; whatever comes now is the next. */
  function remember(): void {
    if (isNew) {
      isNew = false;
      return;
    }
    editor.commit(board.doc());
    carets.set(board.doc(), selection.get());
    editor.checkpoint();
  }

  /** What the field made of the newest key, paste or input method. */
  function input(): void {
    const now = edited(board, id);
    if (!now || field.value === now.text) return;
    const { anchor, focus } = selection.get();
    const selected = [Math.min(anchor, focus), Math.max(anchor, focus)] as const;
    const change = typedChange(now.text, field.value, field.selectionEnd, selected);
    const time = performance.now();
    const removed = change.end - change.start;
    const way =
      change.text.length === 1 && change.text !== "\n" ? "in" : !change.text && removed === 1 ? "out" : null;
    const goesOn = way && way === typing && time - typedAt <= typingPause && !(way === "in" && removed);
    // Somebody else may have changed the design meanwhile.
    if (!composing && (!goesOn || shown !== board.doc())) remember();
    typing = way;
    typedAt = time;
    if (composing?.text === field.value) {
      editor.live(composing.design);
      shown = composing.design;
    } else show(replaceRunRange(now.runs, change.start, change.end, change.text));
    readSelection();
  }

  /** What an input method or a dead key composes is one step, and none when it is given up. */
  function compose(letters: string | null): void {
    if (letters === null) {
      composing = null;
      typing = null;
      readSelection();
    } else if (composing) composing = { ...composing, length: letters.length };
    else {
      remember();
      const text = edited(board, id)?.text ?? "";
      composing = { start: field.selectionStart, length: letters.length, design: board.doc(), text };
    }
  }

  /** All that is tried in one drag of a control is one step. */
  const gesture = {
    onStart() {
      remember();
      dragging = true;
    },
    onEnd() {
      dragging = false;
    },
  };

  function restyle(patch: RunStylePatch): void {
    const now = edited(board, id);
    const { anchor, focus } = selection.get();
    if (!now || anchor === focus) return;
    if (!dragging) remember();
    typing = null;
    if (patch.fontSize && now.layer.textFit === "fill") {
      // The fit would undo the size: the text stays as it is drawn, and the words get theirs.
      const { scale } = now.layout;
      const asDrawn = (layer: Layer) => ({ ...scaleTextMetrics(layer, scale), textFit: undefined });
      editor.live(updateLayers(board.doc(), now.artboard.id, [id], asDrawn));
    }
    const { runs } = edited(board, id) ?? now;
    show(restyleRunRange(runs, Math.min(anchor, focus), Math.max(anchor, focus), patch));
  }

  function step(back: boolean): void {
    const here = board.doc();
    written = false;
    editor.commit(here);
    carets.set(here, selection.get());
    if (back) editor.history.undo();
    else editor.history.redo();
    typing = null;
    const now = edited(board, id);
    // The step before this edit may be the one that made the text.
    if (!now) {
      finish();
      return;
    }
    field.value = now.text;
    const { anchor, focus } = carets.get(board.doc()) ?? { anchor: now.text.length, focus: now.text.length };
    select(anchor, focus);
    shown = board.doc();
    editor.checkpoint();
  }

  /** Cut, copy, paste and delete, as the menus ask for them */
  async function edit(what: TextEdit): Promise<void> {
    field.focus({ preventScroll: true });
    if (what !== "paste") return void document.execCommand(what);
    const items = await navigator.clipboard.read().catch(() => []);
    const read = async (type: string) => {
      const item = items.find(({ types }) => types.includes(type));
      return item ? (await item.getType(type)).text() : "";
    };
    paste({ text: await read("text/plain"), html: await read("text/html") });
  }

  /** False when no words are selected. */
  function copy(data: DataTransfer): boolean {
    const now = edited(board, id);
    const { selectionStart, selectionEnd } = field;
    if (!now || selectionStart === selectionEnd) return false;
    writeWords(data, now.layer, runsWithin(now.runs, selectionStart, selectionEnd));
    return true;
  }

  function paste(words: { readonly text: string; readonly html: string }): void {
    const now = edited(board, id);
    if (!now || !words.text) return;
    const { selectionStart: start, selectionEnd: end } = field;
    replaceSelection(
      readWords(words, now.layer, runStyleAt(now.runs, start, end > start ? start + 1 : start)),
    );
  }

  /** One step of its own */
  function replaceSelection(words: readonly TextRun[]): void {
    const now = edited(board, id);
    if (!now) return;
    const { selectionStart, selectionEnd } = field;
    remember();
    typing = null;
    show(insertRuns(now.runs, selectionStart, selectionEnd, words));
    field.setRangeText(textOfRuns(words), selectionStart, selectionEnd, "end");
    readSelection();
  }

  /** Lines are those of the layout, which the field knows nothing of. */
  function moveByLine(lines: -1 | 1, extend: boolean): void {
    const now = edited(board, id);
    if (!now) return;
    const { layer, layout, text } = now;
    const { anchor, focus, line: onLine } = selection.get();
    const caret = caretAt(layer, layout, focus, onLine);
    const aim = column ?? caret.x;
    const line = caret.line + lines;
    const last = line >= layout.lines.length;
    const to = line < 0 ? 0 : last ? text.length : offsetOnLine(layer, layout, line, aim);
    select(extend ? anchor : to, to, line);
    column = aim;
  }

  function moveToLineEnd(end: "start" | "end" | "left" | "right", extend: boolean): void {
    const now = edited(board, id);
    if (!now) return;
    const { anchor, focus, line } = selection.get();
    const onLine = caretAt(now.layer, now.layout, focus, line).line;
    const first = now.layout.lines[onLine]?.rightToLeft ? "right" : "left";
    const to = lineEndsAt(now.layout, focus, line)[end === "start" || end === first ? "start" : "end"];
    select(extend ? anchor : to, to, onLine);
  }

  /** The place between two letters that is nearest to a point of the board. */
  function placeAt(point: Point): ReturnType<typeof placeAtPoint> {
    const now = edited(board, id);
    if (!now) return { offset: 0, line: 0 };
    const { x, y } = now.space.toLocal(point);
    const { w, h } = now.space.box;
    return placeAtPoint(now.layer, now.layout, (x / 100) * w, (y / 100) * h);
  }

  /** The view goes with the caret, and comes back when the edit ends, unless the user moved it since. */
  function follow(dx: number, dy: number): void {
    const { view } = editor.state.get();
    leftView = leftView && followedView === view ? leftView : view;
    editor.setView(({ x, y, zoom }) => ({ x: x - dx, y: y - dy, zoom }));
    followedView = editor.state.get().view;
  }

  /** Leaves the text as it is now. */
  function finish(): void {
    if (finished) return;
    finished = true;
    if (leftView && editor.state.get().view === followedView) editor.setView(leftView);
    editor.preview(id, null);
    const artboardID = edited(board, id)?.artboard.id;
    if (written && artboardID) editor.live(updateLayers(board.doc(), artboardID, [id], withCommonStyle));
    editor.commit(board.doc());
    const now = edited(board, id);
    if (written && now && now.text !== now.layer.text) editor.notify(hiddenWords);
    if (start?.text && start.text !== newWords && now && now.text !== start.text) {
      const hint = oldWordsElsewhere(board.doc(), now.artboard, start.text);
      if (hint) editor.notify(hint);
    }
    if (editor.state.get().editing === id) editor.setEditing(null);
  }

  return {
    id,
    field,
    selection,
    edited: () => edited(board, id),
    input,
    compose,
    readSelection,
    select,
    gesture,
    restyle,
    edit,
    copy,
    paste,
    replaceSelection,
    undo: () => step(true),
    redo: () => step(false),
    moveByLine,
    moveToLineEnd,
    placeAt,
    follow,
    finish,
  };
}

export type TextSession = ReturnType<typeof createTextSession>;

/** The running edit of this board. */
export const textSession = memoryKey<TextSession | null>(null);

function edited(board: Board, id: string): EditedText | null {
  const { overrides } = board.editor.state.get();
  const design = board.doc();
  for (const artboard of [board.activeBoard(), ...design.artboards]) {
    const stored = artboard.layers.find((layer) => layer.id === id);
    if (stored?.kind !== "text") continue;
    const layer = overrides[id] ? { ...stored, ...overrides[id] } : stored;
    const text = boundText(layer, design);
    const space = layerPointMapping(artboard, layer);
    const layout = layoutTextLayer(layer, space.box.w, space.box.h, { design });
    return { artboard, layer, text, runs: layerRuns(layer, text), layout, space };
  }
  return null;
}
