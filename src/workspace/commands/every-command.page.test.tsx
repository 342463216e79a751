import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test, vi } from "vitest";
import { named } from "../../../tests/page/show.tsx";
import type { EditorState } from "../../canvas/editor/editor.ts";
import type { ToolID } from "../../canvas/editor/tool-list.ts";
import { EditorContext } from "../../canvas/editor/use-editor.ts";
import { allCommands, menuCommands } from "../../commands/keys/key-commands.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { copyFormats } from "../../formats/copy-formats.ts";
import { printConditions } from "../../formats/print-colour/index.ts";
import { MenuBar, Overlays } from "../../kit/index.ts";
import { layerEffectKinds } from "../../panels/effects/effect-kinds.ts";
import { createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { OpenDialog } from "../dialogs/open-dialog.tsx";
import { WorkspaceContext } from "../workspace.ts";
import { buildEditorMenus, editorCommands } from "./editor-commands.ts";
import { square, testWorkspace } from "./test-workspace.ts";

type Desk = ReturnType<typeof testWorkspace>;

/** Something true when that happened */
type Effect = (desk: Desk, before: EditorState) => unknown;

interface Case {
  readonly selected?: string;
  /** Commands that lead to the situation */
  readonly after?: readonly string[];
  readonly happens: Effect;
}

async function seen(condition: () => unknown): Promise<true> {
  await expect.poll(condition, { timeout: 20_000 }).toBeTruthy();
  return true;
}

/** The design is another one, and a single Undo takes it back. */
const changes: Effect = async ({ editor, session }, { doc }) => {
  await seen(() => editor.history.doc !== doc);
  const steps = session.past.length;
  editor.history.undo();
  return editor.history.doc === doc && session.past.length === steps - 1;
};
const opens =
  (id: string): Effect =>
  ({ editor }) =>
    editor.state.get().dialog?.id === id;
const calls =
  (name: string): Effect =>
  ({ called }) =>
    called.includes(name);
const picks =
  (tool: ToolID): Effect =>
  ({ editor }) =>
    editor.state.get().tool === tool;
const turns =
  (...options: (keyof EditorState["options"])[]): Effect =>
  ({ editor }, before) =>
    options.some((option) => editor.state.get().options[option] !== before.options[option]);
const selects =
  (ids: string): Effect =>
  ({ editor }) =>
    editor.state.get().sel.ids.toSorted().join(" ") === ids;
const moves: Effect = ({ editor }, { view }) => seen(() => editor.state.get().view !== view);
const selection: Effect = ({ editor }, before) => editor.state.get().pixelSel !== before.pixelSel;
const persona: Effect = ({ editor }, before) => editor.state.get().persona !== before.persona;
/** After a question */
const answered =
  (answer: string, effect: Effect): Effect =>
  async (desk, before) => {
    await seen(() => document.querySelector(".vm3-modal"));
    named(answer).click();
    return effect(desk, before);
  };

const on = (selected: string, happens = changes, ...after: string[]): Case => ({ selected, happens, after });
const any = (happens: Effect, ...after: string[]): Case => ({ happens, after });

/** What an item with three dots does when nothing else is said of it */
const opensAnything = any(({ editor }) => editor.state.get().dialog !== null);

/** Every command of the menus, in a situation that it is made for */
const cases: Readonly<Record<string, Case>> = {
  "File/New design…": any(calls("newDesign")),
  "File/Open…": any(calls("openDesign")),
  "File/Import…": any(calls("importDesign")),
  "File/Place…": any(() => asksForFiles),
  "File/Close": any(calls("closeDesign")),
  "File/Save": any(calls("save")),
  "File/Save as…": any(opens("save-as")),
  ...Object.fromEntries(
    copyFormats.map(({ id, label }) => [
      `File/Save a copy as/${label} (.${id})…`,
      any(({ called }) => seen(() => called.some((name) => name.endsWith(`.${id}`)))),
    ]),
  ),
  "File/Version history…": any(opens("versions")),
  "File/Save as my template…": any(opens("template")),
  "File/Export…": any(opens("export")),
  "File/Darkroom…": any(calls("openDarkroom")),
  "Image/Darkroom…": any(calls("openDarkroom")),
  "File/Print PDF (CMYK, PDF/X-1a)…": any(opens("printpdf")),
  "File/Quick mockups…": any(opens("mockups")),
  "File/Smart mockups…": any(opens("smart-mockups")),
  "File/New artboard…": any(opens("new-board")),
  "Edit/Undo": on("box", ({ layer }) => layer("box"), "Edit/Delete"),
  "Edit/Redo": on("box", ({ layer }) => !layer("box"), "Edit/Delete", "Edit/Undo"),
  "Edit/Find and replace…": any(opens("find")),
  "Edit/Keyboard shortcuts…": any(opens("keys")),
  "Edit/Canvas & input…": any(calls("openSettings")),
  "Edit/Swatches…": any(opens("swatches")),
  "Edit/Recolour artwork…": any(opens("recolor")),
  "Edit/Cut": on("box"),
  "Edit/Copy": on("box", (desk, before) => {
    choose("Edit/Paste");
    return changes(desk, before);
  }),
  "Edit/Paste": on("box", changes, "Edit/Copy"),
  "Edit/Duplicate": on("box"),
  "Edit/Fill with foreground colour": any(changes),
  "Edit/Fill with background colour": any(changes),
  "Edit/Copy merged": any(({ said }) => seen(() => said.includes("Copied merged")), "Select/All"),
  "Edit/Free transform": on("box", ({ said }) => seen(() => said[0]?.startsWith("Free transform"))),
  "Edit/Delete": on("box"),
  "Edit/Select same/Kind": on("box", selects("box disc")),
  "Edit/Select same/Fill colour": on("box", selects("box disc")),
  "Edit/Select same/Font": on("words", selects("words")),
  "Edit/Select same/Stroke colour": on("box", selects("box")),
  "Edit/Select same/Blend mode": on("box", selects("box disc photo words")),
  "Layer/New/Layer": any(changes),
  "Layer/New/Layer via copy": on("box", changes, "Select/All"),
  "Layer/New/Layer via cut": on("box", changes, "Select/All"),
  "Layer/New/Group from layers": on("box"),
  "Layer/Duplicate layer": on("box"),
  "Layer/Delete layer": on("box"),
  "Layer/Layer style/Blending options…": on("box", opens("layer-style")),
  ...Object.fromEntries(
    layerEffectKinds.map(({ label }) => [`Layer/Layer style/${label}…`, on("box", opens("layer-style"))]),
  ),
  "Layer/Layer style/Copy layer style": on("box", ({ said }) => said[0]?.startsWith("Layer style copied")),
  "Layer/Layer style/Paste layer style": {
    selected: "disc",
    after: ["Layer/Layer style/Copy layer style"],
    happens: (desk, before) => {
      desk.select("box");
      choose("Layer/Layer style/Paste layer style");
      return changes(desk, before);
    },
  },
  "Layer/Layer style/Clear layer style": on("disc"),
  "Layer/Layer mask/Reveal all": on("box"),
  "Layer/Layer mask/Hide all": on("box"),
  "Layer/Layer mask/Disable": on("photo"),
  "Layer/Layer mask/Delete": on("photo"),
  "Layer/New adjustment layer": any(changes),
  "Layer/Create clipping mask": on("disc"),
  "Layer/Make clipping mask (top layer clips the rest)": on("box disc"),
  "Layer/Release clipping mask": on(
    "box disc",
    changes,
    "Layer/Make clipping mask (top layer clips the rest)",
  ),
  "Layer/Group layers": on("box disc"),
  "Layer/Ungroup layers": on("box disc", changes, "Layer/Group layers"),
  "Layer/Lock layers": on("box"),
  "Layer/Smart objects/Convert to smart object": on("box"),
  "Layer/Rasterize layer": on("box"),
  "Layer/Merge down": on("disc"),
  "Layer/Merge visible": any(changes),
  "Select/All": any(selection),
  "Select/Deselect": any(selection, "Select/All"),
  "Select/Reselect": any(selection, "Select/All", "Select/Deselect"),
  "Select/Inverse": any(selection, "Select/All"),
  "Select/All layers": any(selects("box disc photo words")),
  "Select/Deselect layers": on("box", selects("")),
  "Select/Rectangular marquee": any(picks("marquee")),
  "Select/Elliptical marquee": any(picks("marquee")),
  "Select/Lasso": any(picks("lasso")),
  "Object/Transform/Transform again": on("box", ({ said }) =>
    said[0]?.endsWith("Transform again repeats it."),
  ),
  "Object/Transform/Transform each…": on("box", opens("each")),
  "Object/Symbols…": any(opens("symbols")),
  "Object/Repeat/Radial": on("box"),
  "Object/Repeat/Grid": on("box"),
  "Object/Repeat/Mirror": on("box"),
  "Object/Repeat/Repeat options…": on("box", opens("repeat"), "Object/Repeat/Grid"),
  "Object/Blend/Make": on("box disc"),
  "Object/Blend/Blend options…": on("box disc", opens("blend"), "Object/Blend/Make"),
  "Object/Blend/Release": on("box disc", changes, "Object/Blend/Make"),
  "Object/Blend/Expand": on("box disc", changes, "Object/Blend/Make"),
  "Object/Path/Offset path…": on("box", opens("offset")),
  "Object/Path/Brush along path…": on("box", opens("artbrush")),
  "Object/Path/Outline stroke": on("box"),
  "Object/Repeat/Release": on("box", changes, "Object/Repeat/Grid"),
  "Object/Expand": on("disc"),
  "Object/Expand appearance": on("words"),
  "Object/Arrange/Bring to front": on("box"),
  "Object/Arrange/Bring forward": on("box"),
  "Object/Arrange/Send backward": on("disc"),
  "Object/Arrange/Send to back": on("disc"),
  ...Object.fromEntries(
    ["Left", "Center", "Right", "Top", "Middle", "Bottom"].map((edge) => [`Object/Align/${edge}`, on("box")]),
  ),
  "Object/Distribute/Horizontally": on("box disc photo"),
  "Object/Distribute/Vertically": on("box disc photo"),
  "Object/Distribute/Tidy up": on("box disc photo"),
  "Object/Flip/Horizontally": on("box"),
  "Object/Flip/Vertically": on("box"),
  "Object/Pathfinder/Unite": on("box disc"),
  "Object/Pathfinder/Subtract front": on("box disc"),
  "Object/Pathfinder/Intersect": on("box disc"),
  "Object/Pathfinder/Exclude overlap": on("box disc"),
  "Object/Place artboard as smart layer/Other": any(changes),
  "Object/Shape builder": any(picks("shape-builder")),
  "Object/Shapes library…": any(({ editor }) => editor.state.get().sidePanel === "shapes"),
  "Object/Convert to path": on("box"),
  "Object/Convert text to outlines": on("words"),
  ...Object.fromEntries(
    ["Warp", "Mesh warp", "Free distort"].map((way) => [
      `Object/Envelope distort/${way}…`,
      on("box", opens("warp")),
    ]),
  ),
  ...Object.fromEntries(
    ["Put on left wall", "Put on right wall", "Put on floor"].map((way) => [
      `Object/Perspective/${way}`,
      on("disc"),
    ]),
  ),
  ...Object.fromEntries(
    ["Show perspective grid", "One-point grid", "Two-point grid"].map((way) => [
      `Object/Perspective/${way}`,
      any(changes),
    ]),
  ),
  "View/Perspective grid": any(changes),
  "Object/Brush Maker…": any(opens("brush-maker")),
  "Object/Lock": on("box"),
  "Object/Hide": on("box"),
  "Object/Show all": on("box", changes, "Object/Hide"),
  "Object/Mark for asset export": on("box"),
  "Image/Image trace…": on("photo", opens("trace")),
  "Image/Remove background": on("photo"),
  "Image/Remove brush (content-aware)": any(picks("remove")),
  "Image/Liquify…": on("photo", opens("liquify")),
  "Image/Puppet warp…": on("photo", opens("puppet")),
  "Image/Select & Mask (refine edge)…": on("photo", opens("refine")),
  "Artboard/Add one beside this": any(changes),
  "Artboard/Duplicate artboard": any(changes),
  "Artboard/Delete artboard": any(answered("Delete", changes)),
  "Artboard/Fit artboard to art": any(changes),
  "Artboard/Rearrange all…": any(answered("Rearrange", changes)),
  "Artboard/Join as a seamless carousel": any(changes),
  "Artboard/Resize to every format…": any(opens("resize")),
  ...Object.fromEntries(
    ["Zoom in", "Zoom out", "Fit artboard", "Fit everything", "Actual size"].map((way) => [
      `View/${way}`,
      any(moves),
    ]),
  ),
  "View/Snap to edges": any(turns("snap")),
  "View/Safe area": any(turns("safeArea")),
  "View/Print guides": any(turns("printGuides")),
  "View/Library": any(({ editor }) => editor.state.get().sidePanel === "elements"),
  "View/Layers": any(({ workspace }) => !workspace.column.store.get().dockOpen),
  "View/History": any(({ editor }) => editor.state.get().panel === "history"),
  "View/Rulers": any(turns("rulers")),
  "View/Guides": any(turns("showGuides")),
  "View/Lock guides": any(turns("lockGuides")),
  "View/Clear guides": any(changes),
  "View/Grid": any(turns("grid")),
  "View/Grids & layout…": any(opens("grids")),
  ...Object.fromEntries(
    [4, 8, 10, 16, 20, 25, 32, 50, 64, 100].map((size) => [
      `View/Grid spacing/${size} px`,
      any(turns("gridSize", "grid")),
    ]),
  ),
  "View/Outline view": any(turns("outlines")),
  "View/Smart guides": any(turns("smartGuides")),
  "View/Proof colours (CMYK)": any(turns("proof")),
  "View/Gamut warning": any(turns("gamutWarning"), "View/Proof colours (CMYK)"),
  ...Object.fromEntries(
    printConditions.map(({ name, outputCondition }) => [
      `View/Proof setup/${name} (${outputCondition})`,
      any(turns("proof")),
    ]),
  ),
  "View/Workspace/Design": any(persona, "View/Workspace/Logo"),
  "View/Workspace/Logo": any(persona),
  "View/Workspace/Photo": any(persona),
  "View/Workspace/Paint": any(persona),
  "View/Workspace/Layout": any(persona),
  "View/Colour panel": any(({ workspace }) => workspace.column.store.get().colourGroup === "none"),
  "View/Command palette…": any(opens("palette")),
  "Type/Add text": any(picks("text")),
  "Type/Edit text": on("words", ({ editor }) => editor.state.get().editing === "words"),
  "Type/Text styles & brand fonts…": any(({ editor }) => editor.state.get().sidePanel === "brand"),
  "Type/Add fonts from this computer…": any(({ said }) => said[0]?.startsWith("Pick a text layer")),
  "Help/Report a problem…": any(opens("report")),
  "Help/Keyboard shortcuts": any(opens("keys")),
};

/** Files can't be chosen by a test: it only sees that the system would be asked. */
let asksForFiles = false;

test("every item of the menus does what it says, and one Undo takes back what it changed", async () => {
  const press = vi.spyOn(HTMLInputElement.prototype, "click").mockImplementation(() => {
    asksForFiles = true;
  });
  onTestFinished(() => press.mockRestore());
  const failed: string[] = [];
  for (const { ids } of menuCommands(editorCommands, testWorkspace().workspace)) {
    const path = ids[0].slice("menu:".length);
    const known = cases[path] ?? (path.endsWith("…") ? opensAnything : undefined);
    const works = known ? await happens(path, known) : "no case";
    if (works !== true) failed.push(`${path}: ${works}`);
  }
  expect(failed).toEqual([]);
});

/** What was asked for is so already. */
const needless = ["Edit/Undo", "Edit/Redo", "Select/Deselect", "Select/Deselect layers"];

test.each(["", "words", "photo", "box disc"])(
  "with “%s” selected, what can't be done says why",
  (selected) => {
    const { workspace, select } = openDesk();
    select(...selected.split(" "));
    const silent = allCommands(editorCommands, workspace).flatMap(({ ids, enabled, needs }) => {
      const path = ids[0].slice("menu:".length);
      return enabled() || needs?.() || needless.includes(path) ? [] : path;
    });
    expect(silent).toEqual([]);
  },
);

async function happens(path: string, { selected, after = [], happens: effect }: Case): Promise<unknown> {
  localStorage.clear();
  asksForFiles = false;
  const desk = openDesk();
  const root = createRoot(document.body.appendChild(document.createElement("div")));
  flushSync(() =>
    root.render(
      <WorkspaceContext value={desk.workspace}>
        <EditorContext value={desk.editor}>
          <MenuBar menus={buildEditorMenus(desk.workspace)} />
          <OpenDialog />
          <Overlays />
        </EditorContext>
      </WorkspaceContext>,
    ),
  );
  try {
    if (selected) desk.select(...selected.split(" "));
    for (const earlier of after) choose(earlier);
    const before = desk.editor.state.get();
    choose(path);
    return Boolean(await effect(desk, before));
  } catch (error) {
    return error;
  } finally {
    root.unmount();
    document.body.replaceChildren();
  }
}

/** Clicks through the menus. */
function choose(path: string): void {
  // "PDF/X-1a" is the name of a standard.
  const [menu, ...labels] = path.split(/(?<!PDF)\//);
  flushSync(() => named(menu!, document.querySelector(".vm3-menubar")!).click());
  for (const label of labels) {
    const rows = [...document.querySelectorAll<HTMLElement>("[role=menu] button:not(:disabled)")];
    const row = rows.findLast((button) => button.querySelector("span")?.textContent === label);
    if (!row) throw new Error(`“${label}” can't be chosen.`);
    flushSync(() => row.click());
  }
}

/** A page with a box and a disc that overlap, a masked photo and some words, none of them in line */
function openDesk(): Desk {
  const photo = createCanvas(60, 40);
  photo.getContext("2d")!.fillRect(10, 10, 30, 20);
  const red = { background: "#ff0000" };
  const desk = testWorkspace(
    [
      square("box", { ...red, borderWidth: 2, borderColor: "#000000" }),
      square("disc", {
        ...red,
        ...{ shape: "ellipse", x: 15, y: 32, z: 20, opacity: 0.5, borderWidth: 2, borderColor: "#00ff00" },
      }),
      createLayer("image", {
        id: "photo",
        ...{ x: 60, y: 10, w: 20, h: 33, z: 30 },
        src: pictures.addCanvas(photo),
        mask: { enabled: true, strokes: [], ops: [] },
      }),
      createLayer("text", { id: "words", text: "Words", fontSize: 10, x: 50, y: 60, w: 20, h: 10, z: 40 }),
    ],
    { rulerGuides: { x: [10], y: [] } },
  );
  desk.editor.patch({ stage: { x: 0, y: 0, w: 800, h: 600, mounted: true } });
  return desk;
}
