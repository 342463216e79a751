import { useEffect, useRef, useState } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import type { Artboard } from "../../design/records/index.ts";
import { renderThumbnail } from "../../render/artboard/ready-renders.ts";

/** Milliseconds without a change before pictures are drawn */
const quiet = 400;
const longestSide = 160;

/** Pictures by artboard id. Only artboards that changed are drawn again. */
export function useThumbnails(): Readonly<Record<string, string>> {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const imagesTick = useEditorState((state) => state.imagesTick);
  const [pictures, setPictures] = useState<Readonly<Record<string, string>>>({});
  const drawn = useRef(new Map<string, { board: Artboard; imagesTick: number }>());
  useEffect(() => {
    let stopped = false;
    const draw = async () => {
      for (const board of doc.artboards) {
        const known = drawn.current.get(board.id);
        if (known?.board === board && known.imagesTick === imagesTick) continue;
        try {
          const picture = await renderThumbnail(doc, editor.images, longestSide, board);
          if (stopped) return;
          drawn.current.set(board.id, { board, imagesTick });
          setPictures((old) => ({ ...old, [board.id]: picture }));
        } catch (error) {
          console.warn("An artboard's small picture couldn't be drawn.", error);
        }
      }
    };
    const wait = setTimeout(() => void draw(), quiet);
    return () => {
      stopped = true;
      clearTimeout(wait);
    };
  }, [editor, doc, imagesTick]);
  return pictures;
}
