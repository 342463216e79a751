import { errorText } from "../../base/error-text.ts";
import { slugifyName } from "../../base/file-names.ts";
import { keysText } from "../../base/platform.ts";
import { troubleText } from "../../design/design-summary.ts";
import { artboardOrFirst } from "../../design/document.ts";
import { type CopyFormat, copyFormats } from "../../formats/copy-formats.ts";
import { makingFiles } from "../../formats/export/making-files.ts";
import { notifyWhile } from "../../kit/index.ts";
import type { Workspace } from "../workspace.ts";
import type { Command, Submenu } from "./command.ts";

/** A file for another program. The design, its own file and whether it is saved stay as they are. */
export async function saveCopyAs({ editor, host }: Workspace, format: CopyFormat): Promise<void> {
  const { id, label } = format;
  const copy = `${/^(?:[AEIO]|SVG)/.test(label) ? "an" : "a"} ${label} copy`;
  const { title } = editor.state.get();
  const design = editor.history.doc;
  const artboard = artboardOrFirst(design, design.activeArtboardID);
  try {
    const troubled = new Set<string>();
    const writing = format.write({
      ...{ design, artboard, title, images: editor.images },
      onProblem: ({ layerID }) => troubled.add(layerID),
    });
    const { blob, warnings } = await notifyWhile(`Saving ${copy}…`, makingFiles(design, writing));
    if (!(await host.saveCopy({ name: `${slugifyName(title)}.${id}`, bytes: blob, ext: id, label }))) return;
    const trouble = troubled.size ? [troubleText(design, troubled)] : [];
    editor.notify(
      [
        `Saved ${copy} — keep working; ${keysText("⌘S")} still saves your design.`,
        ...trouble,
        ...warnings,
      ].join(" "),
    );
  } catch (error) {
    editor.notify(errorText(error, `The ${label} copy couldn't be saved.`));
  }
}

export const saveCopyMenu: Submenu = {
  label: "Save a copy as",
  items: copyFormats.map(
    (format): Command => ({
      label: `${format.label} (.${format.id})…`,
      run: (workspace) => saveCopyAs(workspace, format),
    }),
  ),
};
