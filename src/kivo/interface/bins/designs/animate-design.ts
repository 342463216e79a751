import type { HandedDesign } from "../../../../commands/hosted-app.ts";
import { createProject, type KivoProject } from "../../../model/records/project.ts";
import type { KivoSession } from "../../project/session.ts";
import { bringInDesign } from "./bring-in-design.ts";

/** A design from the studio comes into the open film, or begins one of its own shape. */
export async function animateDesign(session: KivoSession, design: HandedDesign): Promise<void> {
  if (!session.editor.get()) await session.start(filmOf(design));
  const editor = session.editor.get();
  if (editor) await bringInDesign(editor, design);
}

const longSide = 1920;

function filmOf({ doc, title }: HandedDesign): KivoProject {
  const artboard = doc.artboards.find(({ id }) => id === doc.activeArtboardID) ?? doc.artboards[0];
  const aspect = artboard ? artboard.width / artboard.height : 16 / 9;
  // Encoders take even sizes alone.
  const even = (side: number) => Math.max(2, 2 * Math.round(side / 2));
  return aspect >= 1
    ? createProject(title, longSide, even(longSide / aspect), 30)
    : createProject(title, even(longSide * aspect), longSide, 30);
}
