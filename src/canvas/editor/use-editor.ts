import { createContext, useContext, useRef, useSyncExternalStore } from "react";
import type { ReadableStore } from "../../base/store.ts";
import type { Editor, EditorState } from "./editor.ts";

export const EditorContext = createContext<Editor | null>(null);

export function useEditor(): Editor {
  const editor = useContext(EditorContext);
  if (!editor) throw new Error("This component belongs inside an editor.");
  return editor;
}

/** Draws the component again only when the picked value changes; lists are compared member by member. */
export function useEditorState<Slice>(pick: (state: EditorState) => Slice): Slice {
  return useSlice(useEditor().state, pick);
}

export function useSlice<State, Slice>(store: ReadableStore<State>, pick: (state: State) => Slice): Slice {
  const last = useRef<{ value: Slice } | null>(null);
  return useSyncExternalStore(store.subscribe, () => {
    const value = pick(store.get());
    if (last.current && same(last.current.value, value)) return last.current.value;
    last.current = { value };
    return value;
  });
}

function same(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!Array.isArray(a) || !Array.isArray(b) || a.length !== b.length) return false;
  return a.every((member, index) => Object.is(member, b[index]));
}
