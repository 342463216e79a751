import { useEffect, useRef, useState } from "react";
import { idlePauses } from "../../base/idle.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { pagesOver } from "../../design/joined-pages.ts";
import { pageNumber } from "../../render/artboard/page-number.ts";
import { boardsShown } from "../../render/artboard/preload.ts";
import { renderThumbnail } from "../../render/artboard/ready-renders.ts";

/** Milliseconds without a change before pictures are drawn */
const quiet = 400;
const longestSide = 160;

/** Pictures by artboard id. Only artboards that changed are drawn again. */
export function useThumbnails(): Readonly<Record<string, string>> {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const [pictures, setPictures] = useState<Readonly<Record<string, string>>>({});
  /** What each picture was made from: the artboard, those whose art it shows, and its number */
  const drawn = useRef(new Map<string, readonly unknown[]>());
  useEffect(() => {
    let stopped = false;
    const draw = async () => {
      for (const board of doc.artboards) {
        const pages = [board, ...pagesOver(board, doc.artboards)];
        const shown = [...boardsShown(doc, pages), pageNumber(board, { doc })];
        const known = drawn.current.get(board.id);
        if (known?.length === shown.length && known.every((one, place) => one === shown[place])) continue;
        try {
          const picture = await renderThumbnail(doc, editor.images, longestSide, board, idlePauses());
          if (stopped) return;
          drawn.current.set(board.id, shown);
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
  }, [editor, doc]);
  return pictures;
}
