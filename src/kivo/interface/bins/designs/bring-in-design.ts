import { counted } from "../../../../base/counted.ts";
import { errorText } from "../../../../base/error-text.ts";
import { idle } from "../../../../base/idle.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import type { HandedDesign } from "../../../../commands/hosted-app.ts";
import { readVembleProject } from "../../../../formats/vemble/index.ts";
import { notify, notifyWhile } from "../../../../kit/index.ts";
import { drawDesign } from "../../../engine/designs/draw-design.ts";
import { layDesign, type WrittenLayer } from "../../../engine/designs/lay-design.ts";
import { newKivoId } from "../../../model/records/ids.ts";
import { landingOf } from "../../commands/reach.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { leadingClip } from "../../editor/selection.ts";

/** Every layer of a design becomes a clip on a track of its own. Without a design, it asks for a file. */
export async function bringInDesign(editor: KivoEditor, given?: HandedDesign): Promise<void> {
  try {
    const design = given ?? (await chooseDesign());
    if (!design) return;
    const count = await notifyWhile(`Bringing in “${design.title}”…`, (say) => bringIn(editor, design, say));
    if (count)
      notify(
        `${counted(count, "layer")} from “${design.title}” — each on its own track. Try Motion presets!`,
        "success",
      );
  } catch (error) {
    notify(errorText(error, "That design couldn't be brought in."), "error");
  }
}

async function chooseDesign(): Promise<HandedDesign | null> {
  const [file] = await desktop().openDialog({ kind: "vemble", title: "Choose a Vemble design to animate" });
  return file ? readVembleProject(file.name, file.data) : null;
}

/** The number of new clips */
async function bringIn(
  editor: KivoEditor,
  { doc, title }: HandedDesign,
  say: (text: string) => void,
): Promise<number> {
  const host = desktop().kivo;
  if (!host) throw new Error("This needs the Vemble desktop app.");
  const artboard = doc.artboards.find(({ id }) => id === doc.activeArtboardID) ?? doc.artboards[0];
  if (!artboard) throw new Error("That design has no artboards.");
  const frame = landingOf(editor);
  const { width, height } = editor.history.doc;
  const stamp = Date.now().toString(36);

  const drawn = await drawDesign<WrittenLayer>(
    doc,
    artboard,
    // Sharp also when a layer is made larger in the film
    Math.max(width, height) * 1.5,
    async ({ png, ...layer }, place) => {
      const file = `${fileName(title)} ${stamp} ${place + 1} ${fileName(layer.name)}.png`;
      const record = await host.writeGenerated(file, new Uint8Array(await png.arrayBuffer()));
      if (!record) return null;
      const { path, size, modified } = record;
      const media = {
        id: newKivoId("m"),
        path,
        name: `${title} · ${layer.name}`,
        kind: "image",
        size,
        modified,
        duration: 0,
        width: layer.w,
        height: layer.h,
        hasAudio: false,
        generated: true,
      } as const;
      return { ...layer, media };
    },
    (done, total) => say(`Drawing layers ${done}/${total}…`),
  );
  if (!drawn.layers.length) throw new Error("That artboard is empty.");
  let ids: readonly string[] = [];
  const isThere = await editor.changeLater((project) => {
    const laid = layDesign(project, drawn, { w: artboard.width, h: artboard.height }, frame);
    ids = laid.ids;
    return laid.project;
  }, `Bring in ${title}`);
  if (!isThere) return 0;
  // One after the other: with the new tracks, the inspector and the way to the clips in one go the page would stop. It
  // would also stop where the next picture comes while the browser still paints the one with the new tracks.
  await painted();
  editor.state.patch({ inspectorTab: "motion" });
  editor.select(ids);
  await painted();
  const clip = leadingClip(editor.history.doc, new Set(ids));
  if (clip) editor.timeline.get()?.reveal(clip);
  await idle();
  return ids.length;
}

/** Milliseconds that the browser may take to paint forty new tracks without a graphics card */
const paintingTime = 100;

async function painted(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, paintingTime));
  await idle();
}

const fileName = (text: string): string => text.replace(/[^\p{L}\p{N} ._-]+/gu, "-").slice(0, 40) || "layer";
