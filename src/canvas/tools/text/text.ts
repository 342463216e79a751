import { rectToPercent } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import { reflowTextLayer } from "../../../design/operations/text-reflow.ts";
import { hitContext } from "../../board/hit-context.ts";
import { deepScope, hitTestBoard } from "../../board/hit-tests.ts";
import type { CanvasTool } from "../../board/types.ts";
import { groundUnder, inkOn } from "../../editor/ink.ts";
import { newWords } from "../../text-editor/new-words.ts";
import { drawBox } from "../drawn-box.ts";

export const textTool: CanvasTool = {
  id: "text",
  hint: "Click for a line of text · drag for a text box",
  press: (board, press) => {
    const { editor } = board;
    const under = press.boardUnder;
    const leaf = under && hitTestBoard(under, press.point, hitContext(board), deepScope)?.leaf;
    const edited = under && leaf?.kind === "text" && !isEffectivelyLocked(under.layers, leaf) ? leaf : null;
    return drawBox(board, press, {
      what: "text",
      box: ({ rect, click, from }) =>
        click ? { x: from.x, y: from.y, w: 600, h: 60 } : { ...rect, w: Math.max(40, rect.w) },
      make: (rect, { click, page }) => {
        // A text's box is often much larger than its letters: whoever drags there wants a new one.
        if (click && edited) {
          editor.setSel({ boardID: page.id, ids: [edited.id], board: false });
          // As for new text: the next press beside it ends the edit and begins no other.
          editor.setTool("select");
          editor.setEditing(edited.id);
          return;
        }
        const { options, doc } = editor.state.get();
        const layer = reflowTextLayer(
          createLayer("text", {
            name: "Text",
            text: newWords,
            fontFamily: "Inter",
            fontSize: Math.round(Math.max(24, page.width / 22)),
            fontWeight: 500,
            color: inkOn(groundUnder(page, board.picture(page.id), rect), options.fill),
            lineHeight: 1.2,
            textAlign: "left",
            textSizing: click ? "auto" : "fixed",
            ...rectToPercent(page, { ...rect, h: 60 }),
          }),
          page,
          doc,
        );
        editor.commit(insertLayers(doc, page.id, [layer]));
        editor.setSel({ boardID: page.id, ids: [layer.id], board: false });
        editor.setTool("select");
        editor.setEditing(layer.id);
      },
    });
  },
};
