/*
 * Does random things to a design in a running studio, in a row that follows from a seed. A caller
 * runs `act` again and again: it deals with an open dialog first, then sees to it that an editor
 * shows, and only then draws one act by its share. Acts look up the controls on the page at that
 * moment, pick among them by chance, say what they are about to do and then use mouse and keys.
 * One `Table` goes through all of them, so nested acts draw from the same chance and write to the
 * same report.
 */
import { join } from "node:path";
import { seededRandom } from "../../src/base/random.ts";
import { toolList } from "../../src/canvas/editor/tool-list.ts";
import { makeDesign } from "../hand/new-design.ts";
import type { Studio } from "../hand/studio.ts";
import { type Control, controlsIn } from "./look.ts";

/** What chance gives; the same row for the same seed */
export interface Chance {
  /**
   * May be a fraction. Loops that count down from it to 0 run once more for the rest: 2.4 gives
   * three rounds (2.4, 1.4, 0.4).
   */
  number(from: number, to: number): number;
  /**
   * The list must hold something, or the answer is undefined in spite of its type.
   */
  pick<Item>(items: readonly Item[]): Item;
  /** Every other time one that it has picked least, so that nothing stays untouched for long */
  pickFresh(controls: readonly Control[]): Control;
  /** True so often, of 1 */
  often(share: number): boolean;
}

/**
 * Everything draws from one generator, so a draw added or left out anywhere shifts all that come
 * after it, and an old seed no longer leads to the same row. The counts of what was picked live as
 * long as the returned object.
 */
export function chanceFrom(seed: number): Chance {
  const random = seededRandom(seed);
  const picked = new Map<string, number>();
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  // Layers, clips and places in a list have numbers in their names.
  const kind = ({ role, name }: Control) => `${role} ${name.replaceAll(/[\d.,]+/g, "#")}`;
  // “Layer 12” and “Layer 3” of one role both count as “Layer #”, so a long list of layers is one
  // kind and doesn't crowd out the other controls.
  const times = (control: Control) => picked.get(kind(control)) ?? 0;
  return {
    number: (from, to) => from + random() * (to - from),
    pick,
    pickFresh(controls) {
      // An empty list would leave nothing to pick, and `kind` would throw below, so callers check
      // the length first.
      const least = Math.min(...controls.map(times));
      // With counts of 0, 0 and 3, the third control can only come from the half that draws among
      // all: one time in six.
      const one = pick(random() < 0.5 ? controls.filter((control) => times(control) === least) : controls);
      picked.set(kind(one), times(one) + 1);
      return one;
    },
    often: (share) => random() < share,
  };
}

/**
 * What an act gets. Acts that call others hand it on whole.
 */
export interface Table {
  readonly studio: Studio;
  readonly chance: Chance;
  /** Pictures to place */
  readonly photos: readonly string[];
  /** Says in a few words what is done, for the report of a fault */
  say(text: string): void;
}

/**
 * An act that finds nothing to work on just returns. A press or a wait that fails rejects through
 * to the caller of `act`.
 */
type Act = (table: Table) => Promise<void>;

/** Left alone: they end or hide the window, or leave the studio. */
export const notForUs =
  /^(Close window|Minimi[sz]e|Maximi[sz]e|Restore size|Quit.*|Restart.*|Reload|Toggle Full Screen)$|folder|browser|e-?mail/i;

const board = ".vm3-viewport";
const panels =
  ".vemble-column, .vemble-side-panel, .vemble-scope-line, .vemble-combine, .vemble-editing, .vemble-top-bar .together";
/** What shows other tools and panels */
const places = ".vemble-personas, .vemble-add-bar, .vemble-column [role=tablist]";

/**
 * A random point on the first page, in the coordinates of the window, for presses and drags.
 */
async function placeOnBoard({ studio, chance }: Table): Promise<[number, number]> {
  // A page that isn't visible has no box; then the whole view serves.
  const page = await studio.page.locator(".vm3-page").first().boundingBox();
  const view = (await studio.page.locator(board).boundingBox())!;
  const area = page ?? view;
  // A page may reach past the view, where a press would hit a panel instead. In a view that starts
  // at 100 and is 800 wide, 950 becomes 870 and 90 becomes 130.
  const inside = (value: number, from: number, length: number) =>
    Math.min(from + length - 30, Math.max(from + 30, value));
  return [
    inside(area.x + chance.number(0, 1) * area.width, view.x, view.width),
    inside(area.y + chance.number(0, 1) * area.height, view.y, view.height),
  ];
}

/**
 * Takes a tool from the bar and makes a few strokes with it, then leaves what the tool may have
 * begun.
 */
const takeTool: Act = async (table) => {
  const { studio, chance, say } = table;
  const buttons = await controlsIn(studio, ".vemble-tool-bar");
  // Keeps only the buttons that bear the label of a known tool, whatever else the bar holds.
  const tools = buttons.filter(({ name }) => toolList.some(({ label }) => label === name));
  if (!tools.length) return;
  const tool = chance.pickFresh(tools);
  say(`tool ${tool.name}`);
  await studio.press([tool.x, tool.y]);
  for (let strokes = chance.number(1, 3); strokes > 0; strokes--) {
    const points = [];
    for (let count = chance.number(1, 5); count > 0; count--) points.push(await placeOnBoard(table));
    if (points.length > 1) await studio.drag(points, { steps: 4 });
    else await studio.press(points[0]);
  }
  if (tool.name === "Text")
    await studio.type(chance.pick(["The lamps of Merrowick", "One", "A novel by R. Hale"]));
  if (/Pen|Curvature/.test(tool.name)) await studio.key(chance.pick(["Enter", "Escape"]));
  // Without this, keys of a later act could still go into the text or the crop.
  if (/Text|Crop/.test(tool.name)) await studio.key("Escape");
};

/** Strokes over a photograph, where the studio keeps only what changes */
const workOnPhoto: Act = async (table) => {
  const { studio, chance, say } = table;
  // Comes before the change of workspace, so that there is often a picture for the strokes to
  // meet.
  if (chance.often(0.4)) await placePicture(table);
  const workspace = studio.find(chance.pick(["Photo", "Paint"]), "tab").first();
  if (!(await workspace.count())) return;
  await workspace.click();
  // `takeTool` reads the bar anew each time, so it finds the tools of the workspace just opened.
  for (let tools = chance.number(1, 3); tools > 0; tools--) await takeTool(table);
  if (chance.often(0.5)) return;
  say("wheel");
  const way = chance.number(-400, 400);
  await studio.wheel(await placeOnBoard(table), [0, way], chance.often(0.6) ? ["Control"] : []);
};

const moveSomething: Act = async (table) => {
  const { studio, chance, say } = table;
  // A dialog for files may have come a moment ago.
  const select = (await controlsIn(studio, ".vemble-tool-bar")).find(({ name }) => name === "Select");
  if (!select) return;
  say("move");
  await studio.press([select.x, select.y]);
  const from = await placeOnBoard(table);
  // A press at the starting point first, so that what lies there can be selected before the drag
  // begins at the same point.
  await studio.press(from);
  // Alt is held in 20 of 100 drags, Shift in 16 (a fifth of the other 80) and nothing in 64.
  await studio.drag([from, await placeOnBoard(table)], {
    steps: 4,
    modifiers: chance.often(0.2) ? ["Alt"] : chance.often(0.2) ? ["Shift"] : [],
  });
};

const pressKeys: Act = async ({ studio, chance, say }) => {
  const keys = chance.pick([
    ...["ArrowLeft", "Shift+ArrowDown", "Control+D", "Control+J", "Control+A", "Delete", "Control+G", "Tab"],
    ...[
      "Control+Shift+G",
      "Control+C",
      "Control+V",
      "Control+X",
      "Control+]",
      "Control+[",
      "Escape",
      "Enter",
    ],
    ...["Control+0", "Control+1", "Control+=", "Control+-", "x", "d", "Control+B", "Control+E", "Control+R"],
  ]);
  say(keys);
  await studio.key(keys);
};

const undoAndRedo: Act = async ({ studio, chance, say }) => {
  // Rounded up, so that the report names the number of steps really taken.
  const steps = Math.ceil(chance.number(0, 6));
  say(`undo ${steps}`);
  for (let step = 0; step < steps; step++) await studio.key("Control+Z");
  // Redoes fewer steps than were undone. After 4 undone, a start of 3.4 redoes three (3.4, 2.4,
  // 1.4), so at least one stays undone and the next change has to branch off from there.
  for (let step = chance.number(0, steps); step > 1; step--) await studio.key("Control+Shift+Z");
};

/** Uses a control as its kind is used. */
export async function operate(
  { studio, chance, say }: Omit<Table, "photos">,
  control: Control,
): Promise<void> {
  const { role, name, x, y, width } = control;
  say(`${role} “${name}”`);
  if (role === "slider" || role === "input range") {
    // On a slider 200 wide, the pointer ends at most 80 pixels to either side of where it began.
    await studio.drag([
      [x, y],
      [x + chance.number(-0.4, 0.4) * width, y],
    ]);
  } else if (/^(input (text|search|number|null)|textarea)$/.test(role)) {
    // Three clicks select what the field holds, so the typing replaces it.
    await studio.press([x, y], { times: 3 });
    // The same values go into every kind of field, so a number field also meets a word and a
    // colour.
    await studio.type(chance.pick(["12", "40", "0", "250", "-15", "Harbour", "#3366aa"]));
    await studio.key(chance.pick(["Enter", "Tab"]));
  } else await studio.press([x, y]);
}

const workInPanel: Act = async (table) => {
  const controls = (await controlsIn(table.studio, panels)).filter(({ name }) => !notForUs.test(name));
  if (controls.length) await operate(table, table.chance.pickFresh(controls));
};

/**
 * Changes which tools and panels show, so that `takeTool` and `workInPanel` find others
 * afterwards.
 */
const goElsewhere: Act = async (table) => {
  const controls = await controlsIn(table.studio, places);
  if (controls.length) await operate(table, table.chance.pickFresh(controls));
};

/** Any command of the menus, also in their submenus, and of the menu of what lies on the board */
const runCommand: Act = async (table) => {
  const { studio, chance, say } = table;
  const menus = await controlsIn(studio, ".vm3-menubar");
  if (!menus.length) return;
  // One time in five it is the menu of the board. That one has only a name for the report, and the
  // lack of `x` tells it apart below.
  const menu = chance.often(0.2) ? { name: "of the place" } : chance.pick(menus);
  if ("x" in menu) await studio.press([menu.x, menu.y]);
  else await studio.press(await placeOnBoard(table), { button: "right" });
  const offered = new Set<string>();
  // Goes at most three menus deep.
  for (let depth = 0; depth < 3; depth++) {
    // The menu that led to this one still shows.
    const items = (await controlsIn(studio, "[role=menu]")).filter(
      ({ name, role }) =>
        role.startsWith("menuitem") &&
        !offered.has(name) &&
        !notForUs.test(name) &&
        !/^(Close|Open)/.test(name),
    );
    // Also those that aren't picked, so the next round sees only what the submenu has added.
    for (const { name } of items) offered.add(name);
    if (!items.length) break;
    const item = chance.pickFresh(items);
    say(`menu ${menu.name} › ${item.name}`);
    await studio.press([item.x, item.y]);
    // No menu is left, so the command has run. Going on to the Escapes could close a dialog that
    // it has just opened.
    if (!(await studio.page.locator("[role=menu]").count())) return;
  }
  await studio.key("Escape");
  await studio.key("Escape");
};

const switchTab: Act = async ({ studio, chance, say }) => {
  const tabs = (await controlsIn(studio, ".vd-title-bar")).filter(({ role }) => role === "tab");
  if (!tabs.length) return;
  const tab = chance.pick(tabs);
  say(`tab ${tab.name}`);
  await studio.press([tab.x, tab.y]);
};

/**
 * Does nothing once four tabs are open, so that designs don't pile up over a long run.
 */
export const newDesign: Act = async ({ studio, say }) => {
  if ((await studio.page.locator(".vd-tab").count()) > 3) return;
  say("new design");
  await makeDesign(studio);
};

const save: Act = async ({ studio, say }) => {
  say("save");
  await studio.key("Control+S");
};

const placePicture: Act = async (table) => {
  // `photos` must not be empty, or the next line throws.
  const photo = table.chance.pick(table.photos);
  table.say(`drop ${photo.split("/").at(-1)}`);
  await table.studio.drop([photo], await placeOnBoard(table));
};

const exportDesign: Act = async ({ studio, say }) => {
  say("export");
  // The properties have a section of that name.
  await studio.page.getByRole("button", { name: "Export", exact: true }).first().click();
  // Fits “Export 1 file” and “Export 3 files”, but not the plain “Export” that was pressed before.
  await studio.page.getByRole("button", { name: /^Export \d+ files?$/ }).click();
};

/** How often each is done */
const acts: readonly (readonly [share: number, act: Act])[] = [
  [22, takeTool],
  [5, workOnPhoto],
  [12, moveSomething],
  [14, pressKeys],
  [8, undoAndRedo],
  [22, workInPanel],
  [4, goElsewhere],
  [18, runCommand],
  [2, switchTab],
  [1, newDesign],
  [2, save],
  [1.5, placePicture],
  [0.5, exportDesign],
];
/**
 * The shares needn't make 100. They add up to 112 now, so `takeTool` comes in about 20 of 100
 * draws.
 */
const all = acts.reduce((sum, [share]) => sum + share, 0);

/** Answers what lies over the design, else does something to it. */
export async function act(table: Table): Promise<void> {
  const { studio, chance } = table;
  // A dialog would catch the presses meant for the design, so dealing with it is the whole act.
  if (await answerDialog(table)) return;
  // Back at home, or a design that can't be shown
  if (!(await studio.page.locator(".vemble-editor").count())) {
    return (await studio.page.locator(".vd-tab").count()) ? switchTab(table) : newDesign(table);
  }
  // Walks along the shares until the number is used up: 30 leaves 8 after `takeTool`, 3 after
  // `workOnPhoto` and -9 after `moveSomething`, which is then done.
  let place = chance.number(0, all);
  for (const [share, one] of acts) {
    place -= share;
    if (place <= 0) return one(table);
  }
}

/**
 * Goes in front of each file name, so that two files of the same name don't meet.
 */
let files = 0;

/** Uses an open dialog a little, then leaves it; answers whether there was one. */
export async function answerDialog(table: Table): Promise<boolean> {
  const { studio, chance, say } = table;
  const { page } = studio;
  const question = page.getByRole("alertdialog");
  if (await question.count()) {
    // Drawn by the host: only the driver sees into it.
    const answers = await question.getByRole("button").allTextContents();
    const answer = chance.pick(answers);
    say(`answer ${answer}`);
    await studio.answer(answer);
    return true;
  }
  // The last in the page, should several be open.
  const open = page.getByRole("dialog").last();
  if (!(await open.count())) return false;
  if (await open.getByRole("listbox", { name: "Files" }).count()) {
    const name = await open
      .getByRole("textbox")
      .inputValue()
      .catch(() => "");
    // “Poster.png” becomes “1 Poster.png” in Documents. A name without a dot, or a field that
    // can't be read, gives null: no file is chosen.
    const path = name.includes(".") ? join(studio.home, "Documents", `${++files} ${name}`) : null;
    say(`file ${path}`);
    await studio.chooseFile(path);
    return true;
  }
  const controls = (await controlsIn(studio, "[role=dialog]")).filter(({ name }) => !notForUs.test(name));
  // Leaves the dialog open after using a control, so the next act comes back to it; in a quarter
  // of the cases, or with nothing to use, Escape follows instead.
  if (controls.length && chance.often(0.75)) await operate(table, chance.pickFresh(controls));
  else {
    say("Escape");
    await studio.key("Escape");
  }
  return true;
}
