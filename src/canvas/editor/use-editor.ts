import { createContext, useContext } from "react";
import { useSlice } from "../../kit/index.ts";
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
