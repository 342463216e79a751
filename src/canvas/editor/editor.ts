import { clamp } from "../../base/maths.ts";
import { createStore, type ReadableStore } from "../../base/store.ts";
import { setActiveArtboard } from "../../design/document.ts";
import { artboardRect, fitZoom, pointInRect, worldToScreen } from "../../design/geometry.ts";
import { createDesignHistory } from "../../design/history.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import { movePixelSelection } from "../../design/pixel-selection.ts";
import type {
  Design,
  LayerPatch,
  PixelSelection,
  Rect,
  Selection,
  View,
} from "../../design/records/index.ts";
import { layerPictureSource, smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { pictureSize } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { paintedSquares } from "../../render/paint/painted-canvas.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { pictures } from "../../store/pictures.ts";
import { carryCutOuts } from "./cut-outs.ts";
import { type PanelID, type PersonaID, personas } from "./personas.ts";
import type { ArtboardCrop, EditorRequests, SmartObjectEdit } from "./requests.ts";
import type { EditorSession } from "./session.ts";
import { hasTrait, type ToolID, toolsOf } from "./tool-list.ts";
import { readToolOptions, storeToolOptions, type ToolOptionSet } from "./tool-options.ts";

/** What pictures that only undo steps still show may take */
const undoPictureBytes = 512 * 2 ** 20;

/** Screen pixels around what is fitted */
const fitMargin = 56;

/** What the board, the panels and the commands look at. Everything in it is replaced, never written into. */
export interface EditorState {
  readonly title: string;
  /** The newest design, also while a drag shows it live */
  readonly doc: Design;
  /** What the board alone shows in place of it while a command works on something new, until the next change */
  readonly ahead: Design | null;
  /** Grows with every undo step, undo and redo, not with live drawing */
  readonly tick: number;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  readonly sel: Selection;
  /** The selection of what the tool in hand drew last */
  readonly drawn: Selection | null;
  readonly tool: ToolID;
  readonly view: View;
  readonly persona: PersonaID;
  readonly panel: PanelID;
  /** The panel open at the left, such as the shapes */
  readonly sidePanel: string | null;
  /** The colour that the colour panel edits */
  readonly colourSlot: "fill" | "stroke";
  readonly stage: Stage;
  /** The group that the user has entered */
  readonly scope: string | null;
  /** The text layer being typed in */
  readonly editing: string | null;
  /** The picture being moved inside its frame */
  readonly cropID: string | null;
  /** Fields drawn in place of a layer's own, by layer id */
  readonly overrides: Readonly<Record<string, LayerPatch>>;
  /** Grows when pictures or fonts arrived */
  readonly imagesTick: number;
  readonly options: ToolOptionSet;
  readonly pixelSel: PixelSelection | null;
  /** For Reselect */
  readonly lastPixelSel: PixelSelection | null;
  readonly localKind: "linear" | "radial" | "brush";
  readonly activeLocal: string | null;
  /** The artboard being edited is what this layer of another one shows */
  readonly smartEdit: SmartObjectEdit | null;
  readonly canvasCrop: ArtboardCrop | null;
  /** Work of a tool that isn't in the design yet, such as a running path */
  readonly unfinished: UnfinishedWork | null;
  readonly cropRatio: number | null;
  /** Which of the offered ratios it is */
  readonly cropRatioID: string;
  /** The open dialog of the workspace, with what it was opened for */
  readonly dialog: { readonly id: string; readonly detail?: unknown } | null;
  /** The board shows what that dialog would do: results of other work wait, or they would go with it. */
  readonly tryingOut: boolean;
  /** The design from which an action is being recorded */
  readonly recording: Design | null;
}

export interface UnfinishedWork {
  /** The design as it will be once the work is finished: safety copies hold it. */
  in(doc: Design): Design;
  /** Finishes it as Enter does. */
  finish(): void;
}

/** What of the board can be seen, in pixels of its viewport: bars and rulers lie over its edges. */
export interface Stage extends Rect {
  readonly mounted: boolean;
}

export interface EditorInputs {
  readonly initial: Design;
  readonly title?: string;
  readonly session: EditorSession;
  /** A sentence takes the place of the last one about the same topic. */
  notify(text: string, topic?: string): void;
}

/**
 * The state of one open design and the calls that change it. Lives as long as its workspace is mounted; what
 * must outlast that is written into the session.
 */
export function createEditor({ initial, title = "", session, notify }: EditorInputs) {
  const history = createDesignHistory(initial, session, {
    bytes: undoPictureBytes,
    picturesIn,
    sizeOf: pictures.sizeOf,
    onTrim: () => notify("Undo goes back less far now: the oldest steps held too many pictures."),
  });
  const viewRestored = session.view !== undefined;
  const images = new ImageCache();
  const requests: EditorRequests = {};
  const persona = session.persona ?? "design";
  const remembered = session.sel && initial.artboards.some((board) => board.id === session.sel!.boardID);
  const store = createStore<EditorState>({
    title,
    doc: history.doc,
    ahead: null,
    tick: history.tick,
    canUndo: history.canUndo,
    canRedo: history.canRedo,
    sel: remembered ? session.sel! : { boardID: initial.activeArtboardID, ids: [], board: false },
    drawn: null,
    tool: session.tool ?? personas[persona].defaultTool,
    view: session.view ?? { x: 0, y: 0, zoom: 0.5 },
    persona,
    panel: session.panel ?? personas[persona].panel ?? "design",
    sidePanel: persona === "logo" ? "shapes" : null,
    colourSlot: "fill",
    stage: { x: 0, y: 0, w: 800, h: 600, mounted: false },
    scope: null,
    editing: null,
    cropID: null,
    overrides: {},
    imagesTick: 0,
    options: withGrid(readToolOptions(), persona),
    pixelSel: session.pixelSel ?? null,
    lastPixelSel: session.lastPixelSel ?? null,
    localKind: "linear",
    activeLocal: null,
    smartEdit: session.smartEdit ?? null,
    unfinished: null,
    canvasCrop: null,
    cropRatio: null,
    cropRatioID: "free",
    dialog: null,
    tryingOut: false,
    recording: session.recording ?? null,
  });
  const state = store.get;
  /** What was selected when the design was last shown, and where it was looked at: Undo and Redo go back there. */
  const lastSeen = new WeakMap<Design, Pick<EditorState, "sel" | "view">>([[history.doc, state()]]);
  const outlines = new WeakMap<Design, PixelSelection>();

  const unsubscribe = [
    images.listen(() => store.patch({ imagesTick: state().imagesTick + 1 })),
    history.subscribe(() => {
      const { doc, tick, canUndo, canRedo } = history;
      const { sel: left, smartEdit: editing } = state();
      const known = doc === state().doc ? undefined : lastSeen.get(doc);
      const { sel } = known ?? state();
      const boards = new Map(doc.artboards.map((board) => [board.id, board]));
      const board = boards.get(sel.boardID);
      const elsewhere = left.boardID !== sel.boardID && board && !isInSight(artboardRect(board));
      const { view } = known && (elsewhere || !boards.has(left.boardID)) ? known : state();
      const smartEdit = editing && boards.has(editing.contents) ? editing : null;
      const outline = outlines.get(state().doc);
      const tied = outline && outline === state().pixelSel && outlines.get(doc);
      const pixelSel = tied || stayedOnPixels(state().pixelSel, state().doc, doc);
      const { cropID: cropped, scope: entered } = state();
      const scope = entered && board && layerTreeIndex(board.layers).byID.get(entered) ? entered : null;
      const cropID = doc.artboards.some(({ layers }) => layers.some(({ id }) => id === cropped))
        ? cropped
        : null;
      store.patch({
        ...{ doc, ahead: null, tick, canUndo, canRedo },
        ...{ sel, view, smartEdit, pixelSel, cropID, scope },
      });
    }),
    store.subscribe(() => {
      const { doc, view, sel, persona, panel, tool, recording, stage } = state();
      const { pixelSel, lastPixelSel, smartEdit } = state();
      lastSeen.set(doc, { sel, view });
      Object.assign(session, { sel, persona, panel, tool, recording, pixelSel, lastPixelSel, smartEdit });
      // Before the board shows, the view isn't fitted to anything.
      if (stage.mounted) session.view = view;
    }),
  ];

  const setSel = (sel: Selection) => {
    const before = state().sel.boardID;
    store.patch({ sel });
    const doc = history.doc;
    const board = doc.artboards.find(({ id }) => id === sel.boardID);
    if (!board) return;
    const { scope } = state();
    if (scope && (sel.board || !layerTreeIndex(board.layers).byID.get(scope))) store.patch({ scope: null });
    if (sel.board && sel.boardID !== before) bringIntoSight(artboardRect(board));
    if (sel.boardID !== doc.activeArtboardID) history.live(setActiveArtboard(doc, sel.boardID));
  };

  /** For tools that go on drawing: what they have just made can be sized at once. */
  const selectDrawn = (drawn: Selection) => {
    setSel(drawn);
    store.patch({ drawn });
  };

  const setTool = (tool: ToolID) => {
    store.patch({ tool, drawn: null, cropID: tool === "select" ? state().cropID : null });
    if (hasTrait(tool, "panel") && tool !== "crop") store.patch({ panel: "design" });
  };

  const setOption = <Key extends keyof ToolOptionSet>(key: Key, value: ToolOptionSet[Key]) => {
    store.patch({ options: { ...state().options, [key]: value } });
    storeToolOptions({ ...readToolOptions(), [key]: value });
  };

  /** Keeps the tool where the persona has it. */
  const setPersona = (id: PersonaID) => {
    const persona = personas[id];
    const { tool, options, persona: before } = state();
    store.patch({ persona: id, options: withGrid(options, id) });
    if (!toolsOf(id).includes(tool) || id === "paint") setTool(persona.defaultTool);
    if (persona.panel) store.patch({ panel: persona.panel });
    if (id === "layout" && !options.printGuides) setOption("printGuides", true);
    // The logo workspace brings its shapes, as its grid, and takes them along.
    if (id === "logo") store.patch({ sidePanel: "shapes" });
    else if (before === "logo" && state().sidePanel === "shapes") store.patch({ sidePanel: null });
  };

  /** Shows the board rectangle whole, in the middle of what can be seen. */
  const fitTo = (rect: Rect) => {
    const { stage } = state();
    if (!stage.mounted) return;
    const { x, y, zoom } = fitZoom(rect, stage, fitMargin);
    store.patch({ view: { x: x + stage.x, y: y + stage.y, zoom } });
  };

  /** Whether the middle of the board rectangle can be seen */
  const isInSight = ({ x, y, w, h }: Rect): boolean => {
    const { stage, view } = state();
    return pointInRect(stage, worldToScreen(view, { x: x + w / 2, y: y + h / 2 }));
  };

  /** Whether all of the board rectangle can be seen */
  const showsWhole = ({ x, y, w, h }: Rect): boolean => {
    const { stage, view } = state();
    const corners = [worldToScreen(view, { x, y }), worldToScreen(view, { x: x + w, y: y + h })];
    return corners.every((corner) => pointInRect(stage, corner));
  };

  /** Moves no further than it must, and not at all for what is in sight. */
  const bringIntoSight = (rect: Rect) => {
    const { stage, view } = state();
    if (!stage.mounted || isInSight(rect)) return;
    const at = worldToScreen(view, rect);
    const [w, h] = [rect.w * view.zoom, rect.h * view.zoom];
    const [x, y] = [freeShift(at.x, w, stage.x, stage.w), freeShift(at.y, h, stage.y, stage.h)];
    if (x === null || y === null) fitTo(rect);
    else store.patch({ view: { ...view, x: view.x + x, y: view.y + y } });
  };

  const setPixelSel = (pixelSel: PixelSelection | null) =>
    store.patch({ pixelSel, lastPixelSel: state().pixelSel ?? state().lastPixelSel });

  /** For both ends of a step that moves selected pixels: Undo and Redo then move their outline too. */
  const tiePixelSel = () => {
    const { doc, pixelSel } = state();
    if (pixelSel) outlines.set(doc, pixelSel);
  };

  const withCutOuts = (doc: Design): Design =>
    carryCutOuts(history.doc, doc, (layer) => {
      const board = smartObjectBoard(layer, doc);
      if (board) return { w: board.width, h: board.height };
      const source = layerPictureSource(layer, doc);
      const picture = paintedSquares(source)?.photo ?? images.get(source);
      return picture && pictureSize(picture);
    });

  /** Draws the patch in place of the stored fields of a layer or several; nothing ends the preview. */
  const preview = (layers: string | readonly string[], patch: LayerPatch | null) => {
    const overrides = { ...state().overrides };
    const ids = typeof layers === "string" ? [layers] : layers;
    if (!patch && !ids.some((id) => overrides[id])) return;
    for (const id of ids) {
      if (patch) overrides[id] = patch;
      else delete overrides[id];
    }
    store.patch({ overrides });
  };

  return {
    /** The tab was open before; a new one is fitted into the window. */
    viewRestored,
    state: store as ReadableStore<EditorState>,
    /** The same for every editor of a tab */
    session,
    /** For state without rules of its own; the rest has a call below. */
    patch: store.patch,
    history,
    images,
    requests,
    notify,
    commit: (doc: Design, key?: string, name?: string) => history.commit(withCutOuts(doc), key, name),
    live: (doc: Design) => history.live(withCutOuts(doc)),
    checkpoint: history.checkpoint,
    setSel,
    selectDrawn,
    setTool,
    setOption,
    setPersona,
    setPixelSel,
    tiePixelSel,
    fitTo,
    bringIntoSight,
    showsWhole,
    preview,
    setView: (next: View | ((old: View) => View)) =>
      store.patch({ view: typeof next === "function" ? next(state().view) : next }),
    /** Panels and commands name the dialog; the workspace draws it. */
    openDialog: (id: string, detail?: unknown) => store.patch({ dialog: { id, detail } }),
    closeDialog: () => store.patch({ dialog: null }),
    setScope: (scope: string | null) => store.patch({ scope }),
    setCropID: (cropID: string | null) => store.patch({ cropID }),
    setEditing: (editing: string | null) => {
      if (editing) history.checkpoint();
      store.patch({ editing });
    },
    dispose: () => {
      for (const end of unsubscribe) end();
    },
  };
}

/** The logo workspace brings its grid, and takes it along when it is left. */
const withGrid = (options: ToolOptionSet, persona: PersonaID): ToolOptionSet => ({
  ...options,
  grid: persona === "logo" || readToolOptions().grid,
});

export type Editor = ReturnType<typeof createEditor>;

/** A selection is measured from the page's corner: when that is cut off or grows, the layers stay where they were. */
function stayedOnPixels(
  selection: PixelSelection | null,
  before: Design,
  after: Design,
): PixelSelection | null {
  if (!selection || before === after) return selection;
  const [old, now] = [before, after].map(({ artboards }) =>
    artboards.find(({ id }) => id === selection.boardID),
  );
  if (!old || !now || old.layers === now.layers || (old.x === now.x && old.y === now.y)) return selection;
  return movePixelSelection(selection, old.x - now.x, old.y - now.y);
}

/** How far something has to move along one axis to lie free within the room; null when it is too large. */
function freeShift(at: number, size: number, from: number, room: number): number | null {
  if (size + 2 * fitMargin > room) return null;
  return clamp(at, from + fitMargin, from + room - fitMargin - size) - at;
}
