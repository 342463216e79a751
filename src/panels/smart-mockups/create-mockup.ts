import type { Editor } from "../../canvas/editor/editor.ts";
import { activeArtboard } from "../../design/document.ts";
import { artboardRect } from "../../design/geometry.ts";
import { findArtboard } from "../../design/operations/find.ts";
import type { SmartMockupScene } from "../../render/mockups/smart/scene.ts";
import { buildMockupArtboard, type MockupSource, paintScene } from "./build-mockup.ts";

/** Lays the mockup beside the artboard that is worked on, in the newest design. */
export async function createMockup(
  editor: Editor,
  scene: SmartMockupScene,
  colour: string,
  source: MockupSource,
  lit: boolean | undefined,
  signal: AbortSignal,
): Promise<void> {
  const painted = await paintScene(scene, colour, lit);
  if (signal.aborted) return;
  const { doc: design } = editor.history;
  const reference = findArtboard(design, editor.state.get().sel.boardID) ?? activeArtboard(design);
  const { doc, boardID } = buildMockupArtboard(design, reference, scene, painted, source);
  editor.commit(doc);
  editor.setSel({ boardID, ids: [], board: true });
  editor.fitTo(artboardRect(findArtboard(doc, boardID)!));
  editor.notify(
    "boardID" in source
      ? "Smart mockup made — edit your design and it updates here."
      : "Mockup made — drag the picture's corners with Edit points (A) to fine-tune.",
  );
}
