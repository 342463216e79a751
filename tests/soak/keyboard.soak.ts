/*
 * Opens screens, dialogs and menu commands of the studio one by one, takes a picture of those it
 * checks, and collects faults of layout and of keyboard use. One window goes through the plain
 * screens, then the menu commands that ask for something, then the colour schemes; after it, each
 * series with work in it gets its own window. What they find goes through one shared report, which
 * decides the result. The order of the plain screens matters, since later ones use the design that
 * an earlier one made.
 */
import { join } from "node:path";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio, type StudioSetup } from "../hand/studio.ts";
import { leaveScreen, series } from "../look/screens.ts";
import { layoutFaults, walk } from "./walk.ts";

type Open = (studio: Studio) => Promise<void>;

const accents = ["lilac", "pink", "mint", "gold"];
const pasteboards = ["night", "grey", "light"];

const byKey =
  (key: string): Open =>
  (studio) =>
    studio.key(key);

/**
 * The strokes are offsets from one point of the page, and `lower` keeps them apart: the shape
 * spans -200 to -120, the path -100 to -20, the text 0 to 80.
 */
const draw = async (studio: Studio, tool: string, lower: number) => {
  await studio.take(tool);
  const [x, y] = await studio.point(studio.page.locator(".vm3-page"));
  await studio.drag([
    [x - 120, y - 200 + lower],
    [x + 100, y - 120 + lower],
  ]);
};

/** One after another in the same window; all are reached by keys, but for what is drawn. */
const screens: readonly (readonly [name: string, open: Open])[] = [
  ["home", async () => undefined],
  ["create new", byKey("Control+N")],
  ["settings", byKey("Control+,")],
  ["empty design", (studio) => makeDesign(studio)],
  ["shape", (studio) => draw(studio, "Shapes", 0)],
  ["path", (studio) => draw(studio, "Pencil", 100)],
  [
    "text",
    async (studio) => {
      await draw(studio, "Text", 200);
      await studio.type("Harbour");
      await studio.key("Escape");
    },
  ],
  [
    "picture",
    async (studio) => {
      // The screenshot has to be on disk before it can be dropped, and the tree item shows that
      // the picture has arrived.
      const file = join(studio.home, "Pictures/window.png");
      await studio.screenshot(file);
      await studio.drop([file], studio.page.locator(".vm3-page"));
      await studio.find("window.png", "treeitem").waitFor();
    },
  ],
  ...["Logo", "Photo", "Paint", "Layout", "Design", "Shapes panel", "Brushes"].map(
    (name) => [name, (studio: Studio) => studio.find(name).first().click()] as const,
  ),
  ...["Swatches", "Adjustments", "History", "Artboards"].map(
    (name) => [name, (studio: Studio) => studio.find(name, "tab").click()] as const,
  ),
];

/** Of those whose pictures `npm run look` takes, each in a window of its own, with some work in them */
const withWork = ["service", "photos", "kivo", "trailer", "brontivo", "stage"];

type Report = (screen: string, faults: readonly string[]) => void;

/**
 * Walks through the studio with the keyboard alone, in a small window, and looks at the layout on the way. `only`
 * names a series of screens, or a piece of a screen's name.
 */
export default async function keyboard({ only = "" }): Promise<boolean> {
  // Shared by all windows, so a fault is printed only at the first screen that has it. A later
  // screen with nothing but known faults gets no mark, yet the run still fails.
  const known = new Set<string>();
  const report: Report = (screen, faults) => {
    const news = faults.filter((fault) => !known.has(fault));
    for (const fault of news) known.add(fault);
    console.log(`${news.length ? "!" : " "} ${screen}${news.map((fault) => `\n    ${fault}`).join("")}`);
  };
  // Only the exact name of a series skips the plain screens and takes all of that series. Anything
  // else is matched as a piece of a screen's name, and the empty default matches every one.
  const isSeries = withWork.includes(only);
  if (!isSeries) await inWindow(report, {}, (studio) => walkDesigns(studio, report, only));
  for (const name of isSeries ? [only] : withWork) {
    const { beside, begin, screens: wanted } = series[name];
    const chosen = Object.entries(wanted).filter(([screen]) => isSeries || screen.includes(only));
    if (!chosen.length) continue;
    // Some series need something running beside the studio. It starts first, as the window is
    // opened with its environment, and is closed after the window.
    const company = await beside?.();
    await inWindow(report, { environment: company?.environment }, async (studio) => {
      await begin(studio);
      for (const [screen, open] of chosen) {
        await open(studio);
        await studio.page.waitForTimeout(800);
        await check(studio, screen, report);
        await leaveScreen(studio);
      }
    });
    company?.close();
  }
  return known.size === 0;
}

async function inWindow(report: Report, options: StudioSetup, work: Open): Promise<void> {
  // Outside the try, so a window that doesn't open ends the whole run, while an error during the
  // work becomes a fault and the next window still gets its turn.
  const studio = await openStudio({ width: 1280, height: 800, prefs: { reduceMotion: true }, ...options });
  try {
    await work(studio);
  } catch (error) {
    await studio.screenshot("pictures/keyboard/failed.png");
    report("the walk ended", [String(error)]);
  } finally {
    for (const text of studio.log) console.log(`! ${text}`);
    await studio.close();
  }
}

async function check(studio: Studio, screen: string, report: Report): Promise<void> {
  // A slash in the name would otherwise point into another folder. The picture and the layout come
  // before the walk.
  await studio.screenshot(`pictures/keyboard/${screen.replaceAll("/", "-")}.png`);
  const layout = await layoutFaults(studio);
  report(screen, [...layout, ...(await walk(studio))]);
}

async function walkDesigns(studio: Studio, report: Report, only: string): Promise<void> {
  const dialog = () => studio.page.locator("[role=dialog], [role=alertdialog], dialog[open]");
  /** Drawn by the host, out of the page's reach */
  const filesDialog = () => studio.page.getByRole("listbox", { name: "Files" });
  // Each screen is opened even when `only` leaves it out, because those after it build on what it
  // did.
  for (const [name, open] of screens) {
    await open(studio);
    await studio.page.waitForTimeout(300);
    const pages = dialog().locator("nav button");
    // A dialog with pages is checked once for each, under a title such as "settings, " and the
    // page's label. Without a dialog the count is 0, and the loop runs once for the screen itself.
    const count = (await dialog().count()) ? await pages.count() : 0;
    for (let page = 0; page < Math.max(1, count); page++) {
      if (count) await pages.nth(page).click();
      const title = count ? `${name}, ${await pages.nth(page).textContent()}` : name;
      if (title.includes(only)) await check(studio, title, report);
    }
    if (await dialog().count()) {
      await studio.key("Escape");
      if (await dialog().count()) report(name, ["Escape doesn't close it"]);
    }
  }
  // Roads are labels, not elements, so they can be gathered once and walked afresh for each
  // command.
  for (const road of await dialogCommands(studio)) {
    const name = road.join(" › ");
    if (!name.includes(only)) continue;
    if (!(await runByKeys(studio, road))) {
      report(name, ["can't be reached by keys"]);
      continue;
    }
    // Turns a timeout into false, so that a command without a dialog is reported and doesn't end
    // the walk.
    const came = await dialog()
      .first()
      .waitFor({ timeout: 8000 })
      .then(
        () => true,
        () => false,
      );
    if (came && !(await filesDialog().count())) await check(studio, name, report);
    else if (!came) report(name, ["opens no dialog, though its name says so"]);
    for (let times = 0; times < 3 && (await dialog().count()); times++) await studio.key("Escape");
    // The body is the active element when nothing else has the focus, so the next key would start
    // from nowhere.
    if (await studio.evaluate(() => document.activeElement === document.body))
      report(name, ["afterwards nothing has the focus"]);
    // Whatever resists Escape is closed by its button, or it would lie over the next command.
    if (await dialog().count()) {
      report(name, ["Escape doesn't close it"]);
      await dialog()
        .getByRole("button", { name: /^(Close|Cancel)$/ })
        .first()
        .click();
    }
  }
  // Four accents on three pasteboards give 12 pictures, whatever `only` says. The marks become
  // data attributes of the root element, and only the layout is looked at.
  for (const accent of accents) {
    for (const pasteboard of pasteboards) {
      await studio.evaluate((marks) => void Object.assign(document.documentElement.dataset, marks), {
        accent,
        pasteboard,
      });
      await studio.screenshot(`pictures/keyboard/${accent} on ${pasteboard}.png`);
      report(`${accent} on ${pasteboard}`, await layoutFaults(studio));
    }
  }
}

/** The labels on the way to a command, from the menu bar on */
type Road = readonly string[];

interface Entry {
  readonly label: string;
  /** A submenu */
  readonly opens: boolean;
  /** A panel with a tick may have the same dots. */
  readonly asks: boolean;
}

const entries = (studio: Studio): Promise<Entry[]> =>
  studio.evaluate(() => {
    // The last menu in the document is taken for the innermost open one, so the same call reads a
    // menu or its submenu. Without a menu the list is empty.
    const menu = [...document.querySelectorAll("[role=menu]")].at(-1);
    return [...(menu?.querySelectorAll<HTMLButtonElement>("[role^=menuitem]:not(:disabled)") ?? [])].map(
      (item) => {
        const label = item.querySelector("span")!.textContent!;
        const asks = label.endsWith("…") && item.role === "menuitem";
        return { label, opens: item.ariaHasPopup === "menu", asks };
      },
    );
  });

const openMenu = async (studio: Studio, label: string) => {
  await studio.page.locator(".vm3-menubar button").getByText(label, { exact: true }).focus();
  await studio.key("ArrowDown");
};

/** Goes down to the entry as the keys do. */
async function goTo(studio: Studio, label: string): Promise<boolean> {
  // Looks before it presses, so an entry that already has the focus needs no key. The limit ends
  // the search for a label that never gets the focus.
  for (let steps = 0; steps < 60; steps++) {
    const at = await studio.evaluate(
      () => document.activeElement?.querySelector(":scope > span")?.textContent,
    );
    if (at === label) return true;
    await studio.key("ArrowDown");
  }
  return false;
}

/** All commands that open a dialog, also in submenus */
async function dialogCommands(studio: Studio): Promise<Road[]> {
  const roads: Road[] = [];
  for (const menu of await studio.page.locator(".vm3-menubar > .vm3-menu > button").allTextContents()) {
    await openMenu(studio, menu);
    for (const { label, opens, asks } of await entries(studio)) {
      if (asks && !ownDialogs.test(label)) roads.push([menu, label]);
      // A submenu that the keys don't reach is passed over here, without a report.
      if (!opens || !(await goTo(studio, label))) continue;
      await studio.key("ArrowRight");
      for (const inner of await entries(studio)) if (inner.asks) roads.push([menu, label, inner.label]);
      await studio.key("ArrowLeft");
    }
    await studio.key("Escape");
    await studio.key("Escape");
  }
  return roads;
}

/** The browser's own dialogs for files, and what leads to a panel */
const ownDialogs = /^(Place|Add fonts|Replace|Text styles)/;

async function runByKeys(studio: Studio, [menu, ...labels]: Road): Promise<boolean> {
  await openMenu(studio, menu);
  for (const [place, label] of labels.entries()) {
    if (!(await goTo(studio, label))) return false;
    // With two labels, the first opens its submenu by ArrowRight and the second is run by Enter.
    await studio.key(place < labels.length - 1 ? "ArrowRight" : "Enter");
  }
  return true;
}
