import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import { latinKey } from "../../base/latin-key.ts";
import { takeEditing } from "../../commands/edit-target.ts";
import { worldToScreen } from "../../design/geometry.ts";
import type { Point, View } from "../../design/records/index.ts";
import { useSlice } from "../../kit/index.ts";
import { caretAt } from "../../render/text/caret.ts";
import type { Board } from "../board/types.ts";
import { useEditorState } from "../editor/use-editor.ts";
import { StyleBar } from "./style-bar.tsx";
import { styleKeys } from "./style-toggles.ts";
import { TextMarks } from "./text-marks.tsx";
import {
  createTextSession,
  type EditedText,
  type TextSelection,
  type TextSession,
  textSession,
} from "./text-session.ts";
import "./text-editor.css";

/** Typing in place, while a text layer is being edited. */
export function TextEditor({ board }: { readonly board: Board }) {
  const editing = useEditorState((state) => state.editing);
  return editing ? <TextField key={editing} board={board} id={editing} /> : null;
}

function TextField({ board, id }: { readonly board: Board; readonly id: string }) {
  const field = useRef<HTMLTextAreaElement>(null);
  const [session, setSession] = useState<TextSession | null>(null);
  useLayoutEffect(() => {
    const begun = createTextSession(board, id, field.current!);
    const running = board.memory(textSession);
    running.set(begun);
    setSession(begun);
    field.current!.focus({ preventScroll: true });
    const ends = [
      endWhenLeft(begun),
      takeEditing({ ...begun, selectAll: () => begun.select(0, begun.field.value.length) }),
    ];
    return () => {
      for (const end of ends) end();
      begun.finish();
      running.set(null);
    };
  }, [board, id]);
  return (
    <>
      {session && <Marks board={board} session={session} />}
      <textarea
        ref={field}
        className="vm3-text-editor"
        aria-label="Edit text"
        // Arrows go the way that the lines are read.
        dir="auto"
        spellCheck
        autoComplete="off"
        onInput={() => session?.input()}
        onCopy={(event) => session?.copy(event.clipboardData) && event.preventDefault()}
        onCut={(event) => {
          if (!session?.copy(event.clipboardData)) return;
          event.preventDefault();
          session.replaceSelection([]);
        }}
        onPaste={(event) => {
          event.preventDefault();
          const [text, html] = ["text/plain", "text/html"].map((type) => event.clipboardData.getData(type));
          session?.paste({ text: text!, html: html! });
        }}
        onCompositionStart={() => session?.compose("")}
        onCompositionUpdate={(event) => session?.compose(event.data)}
        onCompositionEnd={() => session?.compose(null)}
        onKeyDown={(event) => session && pressKey(session, event)}
      />
    </>
  );
}

function Marks({ board, session }: { readonly board: Board; readonly session: TextSession }) {
  // Everything that moves letters: the design, the view, fonts that arrived
  const view = useEditorState((state) => state.view);
  useEditorState((state) => [state.doc, state.overrides, state.imagesTick] as const);
  const selection = useSlice(session.selection, (state) => state);
  const size = useSlice(board.state, (state) => state.size);
  const text = session.edited();
  const caret = text && caretPlace(text, selection, view);
  const followed = useRef(selection);
  useLayoutEffect(() => {
    if (!caret) {
      session.finish();
      return;
    }
    // Input methods show their choices beside the field's caret.
    const { style } = session.field;
    style.translate = `${caret.x}px ${caret.y}px`;
    // The board goes with what is typed, though not when the edit begins.
    if (followed.current === selection) return;
    followed.current = selection;
    const foot = caretPlace(text!, selection, view, 1);
    const dx = beyond(caret.x, size.w);
    const dy = beyond(foot.y, size.h) || beyond(caret.y, size.h);
    if (dx || dy) session.follow(dx, dy);
  });
  if (!text) return null;
  return (
    <>
      <svg className="vm3-overlay" width={size.w} height={size.h} role="presentation">
        <TextMarks text={text} selection={selection} view={view} />
      </svg>
      {selection.anchor !== selection.focus && !text.layer.bind && (
        <StyleBar board={board} session={session} text={text} selection={selection} />
      )}
    </>
  );
}

/** A point of the caret on the screen, from 0 at its top to 1 at its foot */
function caretPlace(
  { layer, layout, space }: EditedText,
  { focus, line }: TextSelection,
  view: View,
  down = 0,
): Point {
  const { x, top, height } = caretAt(layer, layout, focus, line);
  const { w, h } = space.box;
  return worldToScreen(view, space.toWorld({ x: (x / w) * 100, y: ((top + height * down) / h) * 100 }));
}

/** Pixels that the caret keeps from the edges of the board */
const caretMargin = 32;

/** How far a place lies outside the board's length */
const beyond = (place: number, length: number): number =>
  Math.min(0, place - caretMargin) || Math.max(0, place - length + caretMargin);

function pressKey(session: TextSession, event: KeyboardEvent): void {
  // The page tells of a moved caret with the next frame, quick hands are faster.
  session.readSelection();
  const { key, shiftKey, altKey } = event;
  const command = event.ctrlKey || event.metaKey;
  // Some keyboards write letters of their own with Ctrl and Alt.
  const letter = command && !altKey ? latinKey(event) : "";
  if (key === "Escape") session.finish();
  else if (key === "Tab") {
    // Stays in the text.
  } else if ((key === "ArrowUp" || key === "ArrowDown") && !command && !altKey) {
    session.moveByLine(key === "ArrowUp" ? -1 : 1, shiftKey);
  } else if ((key === "Home" || key === "End") && !command) {
    session.moveToLineEnd(key === "Home" ? "start" : "end", shiftKey);
  } else if ((key === "ArrowLeft" || key === "ArrowRight") && event.metaKey && !altKey) {
    // So it is on a Mac, whose keyboards have no Home and End.
    session.moveToLineEnd(key === "ArrowLeft" ? "left" : "right", shiftKey);
  } else if (letter === "z") {
    if (shiftKey) session.redo();
    else session.undo();
  } else if (letter === "y") session.redo();
  else if (letter in styleKeys) {
    const text = session.edited();
    if (text && !text.layer.bind) session.restyle(styleKeys[letter]!(text, session.selection.get()));
  } else return;
  event.preventDefault();
  event.stopPropagation();
}

/** Presses on the board are the board's business; any other press outside the edit ends it, as does lost focus. */
function endWhenLeft(session: TextSession): () => void {
  const { field } = session;
  // The host's dialogs, each in a tree of its own, give the focus back: one goes on typing after a save.
  const belongs = (target: EventTarget | null) =>
    target instanceof Element &&
    (target.shadowRoot !== null ||
      target.closest(
        ".vm3-text-editor, .vm3-text-bar, .vemble-colour-picker, .vemble-top-bar, .vm3-menu-list, .vm3-submenu-body",
      ) !== null);
  const press = ({ target }: Event) => {
    const onBoard =
      target instanceof Element && target.closest(".vm3-viewport") && !target.closest(".vm3-canvas-ui");
    if (!onBoard && !belongs(target)) session.finish();
  };
  const focusMoved = () =>
    setTimeout(() => {
      const { activeElement } = document;
      const nowhere = !activeElement || activeElement === document.body;
      if (!document.hasFocus() || document.querySelector(".vemble-colour-picker")) return;
      // Back from the bar, so that the next key is typed.
      if (nowhere) field.focus({ preventScroll: true });
      else if (!belongs(activeElement)) session.finish();
    });
  document.addEventListener("pointerdown", press, true);
  document.addEventListener("selectionchange", session.readSelection);
  document.addEventListener("focusout", focusMoved);
  return () => {
    document.removeEventListener("pointerdown", press, true);
    document.removeEventListener("selectionchange", session.readSelection);
    document.removeEventListener("focusout", focusMoved);
  };
}
