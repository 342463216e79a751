import { mkdirSync } from "node:fs";
import { dirname } from "node:path";
import type { CDPSession, Locator, Page } from "playwright-core";

/** An accessible name, an element, or a point in page pixels */
export type Place = string | Locator | readonly [x: number, y: number];

type Role = Parameters<Page["getByRole"]>[0];
type Modifier = "Alt" | "Control" | "Meta" | "Shift";

export interface PenPoint {
  readonly x: number;
  readonly y: number;
  /** 0 to 1 */
  readonly pressure?: number;
  /** Degrees */
  readonly tiltX?: number;
  readonly tiltY?: number;
  readonly twist?: number;
}

/** Without a role, a name is looked for among everything that can be pressed or filled in. */
const roles: readonly Role[] = [
  ...([
    "button",
    "menuitem",
    "menuitemcheckbox",
    "menuitemradio",
    "tab",
    "link",
    "option",
    "treeitem",
  ] as const),
  ...(["checkbox", "radio", "switch", "slider", "spinbutton", "textbox", "searchbox", "combobox"] as const),
];

/** Uses the page as a user does: by what is written on things, and with pointer, pen, wheel and keys. */
export function createHand(current: () => Page) {
  let session: { page: Page; devtools: CDPSession } | undefined;
  const devtools = async () => {
    const page = current();
    if (session?.page !== page) session = { page, devtools: await page.context().newCDPSession(page) };
    return session.devtools;
  };

  /** The element of this accessible name; give its role when several share the name. */
  function find(name: string, role?: Role): Locator {
    const page = current();
    if (role) return page.getByRole(role, { name, exact: true });
    return roles
      .map((one) => page.getByRole(one, { name, exact: true }))
      .reduce((all, one) => all.or(one))
      .filter({ visible: true });
  }

  /** Page pixels of a place; within an element by fractions of its size. */
  async function point(place: Place, [x, y] = [0.5, 0.5]): Promise<[number, number]> {
    if (Array.isArray(place)) return [place[0], place[1]];
    const element = typeof place === "string" ? find(place) : (place as Locator);
    // The driver's own way waits for two more frames.
    await element.evaluate((node) =>
      (node as unknown as { scrollIntoViewIfNeeded(): void }).scrollIntoViewIfNeeded(),
    );
    const box = await element.boundingBox();
    if (!box) throw new Error(`${place} isn't shown.`);
    return [box.x + box.width * x, box.y + box.height * y];
  }

  async function holding<Result>(
    modifiers: readonly Modifier[],
    work: () => Promise<Result>,
  ): Promise<Result> {
    const { keyboard } = current();
    for (const key of modifiers) await keyboard.down(key);
    try {
      return await work();
    } finally {
      for (const key of modifiers) await keyboard.up(key);
    }
  }

  return {
    find,
    point,

    async press(
      place: Place,
      options: { button?: "left" | "right" | "middle"; times?: number; modifiers?: readonly Modifier[] } = {},
    ): Promise<void> {
      const { button = "left", times = 1, modifiers = [] } = options;
      const [x, y] = await point(place);
      await holding(modifiers, () => current().mouse.click(x, y, { button, clickCount: times }));
    },

    /** Takes a tool from the toolbar; a menu may have the same name. */
    take: (tool: string) =>
      current()
        .getByRole("toolbar", { name: "Tools", exact: true })
        .getByRole("button", { name: tool, exact: true })
        .click(),

    /** Along straight lines through all places, with the button held. */
    async drag(
      places: readonly Place[],
      options: { steps?: number; modifiers?: readonly Modifier[]; button?: "left" | "middle" } = {},
    ): Promise<void> {
      const { steps = 8, modifiers = [], button = "left" } = options;
      const { mouse } = current();
      const [first, ...rest] = await Promise.all(places.map((place) => point(place)));
      await holding(modifiers, async () => {
        await mouse.move(...first);
        await mouse.down({ button });
        for (const next of rest) await mouse.move(...next, { steps });
        await mouse.up({ button });
      });
    },

    async wheel(place: Place, [dx, dy]: readonly [number, number], modifiers: readonly Modifier[] = []) {
      await current().mouse.move(...(await point(place)));
      await holding(modifiers, () => current().mouse.wheel(dx, dy));
    },

    /** "a", "Control+Z", "Control+Shift+S", "Escape" */
    key: (chord: string) => current().keyboard.press(chord),
    type: (text: string) => current().keyboard.type(text),

    /** One stroke of a pen that knows pressure and tilt. */
    async pen(points: readonly PenPoint[]): Promise<void> {
      const send = async (
        type: string,
        { x, y, pressure = 0.5, tiltX = 0, tiltY = 0, twist = 0 }: PenPoint,
      ) => {
        const down = type !== "mouseReleased";
        await (await devtools()).send("Input.dispatchMouseEvent", {
          type: type as "mouseMoved",
          ...{ x, y, tiltX, tiltY, twist },
          force: down ? pressure : 0,
          button: "left",
          buttons: down ? 1 : 0,
          clickCount: 1,
          pointerType: "pen",
        });
      };
      await send("mousePressed", points[0]);
      for (const next of points.slice(1)) await send("mouseMoved", next);
      await send("mouseReleased", points.at(-1)!);
    },

    /** Files of this computer, dropped from outside. */
    async drop(files: readonly string[], place: Place): Promise<void> {
      const [x, y] = await point(place);
      const data = { items: [], files: [...files], dragOperationsMask: 1 };
      for (const type of ["dragEnter", "dragOver", "drop"] as const) {
        await (await devtools()).send("Input.dispatchDragEvent", { type, x, y, data });
      }
    },

    /** Answers the dialog for files that is open or about to open; no path cancels it. */
    async chooseFile(path: string | null): Promise<void> {
      const dialog = current()
        .getByRole("dialog")
        .filter({ has: current().getByRole("listbox", { name: "Files" }) });
      const button = path === null ? "Cancel" : /^(Open|Save|Choose|Save here)$/;
      if (path !== null) await dialog.getByRole("textbox").fill(path);
      await dialog.getByRole("button", { name: button }).click();
    },

    /** Presses a button of the question that is open or about to open; answers the question's text. */
    async answer(button: string): Promise<string> {
      const question = current().getByRole("alertdialog");
      const text = await question.innerText();
      await question.getByRole("button", { name: button, exact: true }).click();
      return text;
    },

    evaluate: <Result, Value>(
      work: (value: Value) => Result | Promise<Result>,
      value?: Value,
    ): Promise<Result> => current().evaluate(work as (value: unknown) => Result | Promise<Result>, value),

    /** The window's size in page pixels */
    async resize(width: number, height: number): Promise<void> {
      const browser = await devtools();
      const { windowId } = (await browser.send("Browser.getWindowForTarget")) as { windowId: number };
      await browser.send("Browser.setWindowBounds", { windowId, bounds: { width, height } });
      await current().waitForFunction(([w, h]) => innerWidth === w && innerHeight === h, [width, height]);
    },

    /** A picture as PNG, of the whole page or of one element; also into a file when one is named. */
    async screenshot(file?: string, place?: Locator): Promise<Buffer> {
      if (file) mkdirSync(dirname(file), { recursive: true });
      const page = current();
      await page.evaluate(() => document.fonts.ready.then(() => undefined));
      const options = { path: file, animations: "disabled", caret: "hide" } as const;
      return place ? place.screenshot(options) : page.screenshot(options);
    },
  };
}

export type Hand = ReturnType<typeof createHand>;
