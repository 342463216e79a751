import type { FrameDrag } from "../../bridge/records.ts";
import type { Devtools } from "../devtools.ts";
import { type Area, firstPlace, intoView, smallest, type WindowState } from "./bounds.ts";

export interface NativeBounds {
  readonly left?: number;
  readonly top?: number;
  readonly width?: number;
  readonly height?: number;
  readonly windowState?: "normal" | "minimized" | "maximized" | "fullscreen";
}

interface Surroundings {
  /** Pixels of the screen to a point */
  pixelRatio(): Promise<number>;
  fillsScreen(fills: boolean): void;
  /** The window has come to rest at a place that is worth remembering. */
  place(place: WindowState): void;
}

/** The window as the system has it: where it is, how large, and how it follows the pointer. */
export async function controlWindow(devtools: Devtools, session: string, around: Surroundings) {
  const { windowId } = await devtools.send<{ windowId: number }>("Browser.getWindowForTarget", {}, session);
  let normal: WindowState | null = null;
  let saving: NodeJS.Timeout | undefined;

  const bounds = async () =>
    (await devtools.send<{ bounds: NativeBounds }>("Browser.getWindowBounds", { windowId })).bounds;
  const setBounds = (values: NativeBounds) =>
    devtools.send("Browser.setWindowBounds", { windowId, bounds: values });

  async function covered({ left = 0, top = 0, width = 0, height = 0 }: NativeBounds): Promise<Area> {
    const scale = await around.pixelRatio();
    const [x, y, w, h] = [left, top, width, height].map((value) => Math.round(value * scale));
    return { x, y, width: w, height: h };
  }

  /** Between one of the special states and the normal one; out of full screen no way leads into another one. */
  async function toggle(state: "fullscreen" | "maximized"): Promise<void> {
    const { windowState } = await bounds();
    const isOver = windowState === state || windowState === "fullscreen";
    await setBounds({ windowState: isOver ? "normal" : state });
    await moved();
  }

  /** Reads where the window is; it is worth remembering once it has come to rest. */
  async function moved(rest = 600): Promise<void> {
    const now = await bounds();
    const maximized = now.windowState === "maximized";
    around.fillsScreen(fillsScreen(now));
    if (now.windowState === "normal") {
      normal = { x: now.left, y: now.top, width: now.width!, height: now.height! };
    }
    if (now.windowState === "fullscreen" || now.windowState === "minimized" || !normal) return;
    const place = { ...normal, maximized, covered: await covered(now) };
    clearTimeout(saving);
    if (rest) saving = setTimeout(() => around.place(place), rest);
    else around.place(place);
  }

  return {
    bounds,
    moved: () => moved(),
    /** Before the window goes */
    remember: () => moved(0),
    toggle,
    drag: followPointer(bounds, setBounds, () => normal),
    async minimize(): Promise<void> {
      if ((await bounds()).windowState === "fullscreen") await toggle("fullscreen");
      await setBounds({ windowState: "minimized" });
    },
    async restore(): Promise<void> {
      if ((await bounds()).windowState === "minimized") await setBounds({ windowState: "normal" });
    },
    /** Centres a first window on its screen, and brings one from a screen that is gone back into view. */
    async settle(stored: WindowState | null): Promise<void> {
      const screens = await findScreens(devtools, session);
      if (!screens.length) return;
      const wanted = stored ? intoView(stored, screens) : centred(screens[0]);
      normal = wanted;
      const now = await bounds();
      const { x: left, y: top, width, height } = wanted;
      const differs = left !== now.left || top !== now.top || width !== now.width || height !== now.height;
      if (differs && left !== undefined) await setBounds({ left, top, width, height });
      if (wanted.maximized) await setBounds({ windowState: "maximized" });
    },
    forget: () => clearTimeout(saving),
  };
}

/** Maximised, or in full screen: it has no edges to pull. */
export const fillsScreen = ({ windowState }: NativeBounds): boolean =>
  windowState === "maximized" || windowState === "fullscreen";

/** Of the steps that arrive while the window still moves, only the newest counts. */
function followPointer(
  bounds: () => Promise<NativeBounds>,
  setBounds: (values: NativeBounds) => Promise<unknown>,
  ownSize: () => WindowState | null,
) {
  let start: NativeBounds | null = null;
  let next: NativeBounds | null = null;
  let moving = false;

  return async function drag({ grip, phase, along, dx, dy }: FrameDrag): Promise<void> {
    if (phase === "start") {
      start = await bounds();
      if (start.windowState === "fullscreen") start = null;
      else if (start.windowState === "maximized" && grip === "move") {
        // Asked right now, the window would still tell the size that it is leaving.
        const { left = 0, top, width = 0, height } = start;
        const own = ownSize() ?? { width, height };
        await setBounds({ windowState: "normal" });
        start = { ...own, top, left: left + Math.round(along * (width - own.width)) };
      }
    }
    if (!start) return;
    next = dragged(start, grip, dx, dy);
    if (phase === "end") start = null;
    if (moving) return;
    moving = true;
    while (next) {
      const target = next;
      next = null;
      await setBounds(target).catch(() => undefined);
    }
    moving = false;
  };
}

/** The bounds after a drag on the title bar or an edge; an edge stops at the smallest size. */
export function dragged(start: NativeBounds, grip: FrameDrag["grip"], dx: number, dy: number): NativeBounds {
  const { left = 0, top = 0, width = 0, height = 0 } = start;
  if (grip === "move") return { left: left + dx, top: top + dy, width, height };
  const along = (before: string, after: string, distance: number) =>
    grip.includes(after) ? distance : grip.includes(before) ? -distance : 0;
  const wide = Math.max(smallest.width, width + along("w", "e", dx));
  const high = Math.max(smallest.height, height + along("n", "s", dy));
  return {
    left: grip.includes("w") ? left + width - wide : left,
    top: grip.includes("n") ? top + height - high : top,
    width: wide,
    height: high,
  };
}

/** The parts of all screens that windows may use */
async function findScreens(devtools: Devtools, session: string): Promise<Area[]> {
  interface Screen {
    readonly availLeft: number;
    readonly availTop: number;
    readonly availWidth: number;
    readonly availHeight: number;
  }
  const { screenInfos } = await devtools
    .send<{ screenInfos: Screen[] }>("Emulation.getScreenInfos", {}, session)
    .catch(() => ({ screenInfos: [] }));
  return screenInfos.map((screen) => ({
    x: screen.availLeft,
    y: screen.availTop,
    width: screen.availWidth,
    height: screen.availHeight,
  }));
}

function centred(screen: Area): WindowState {
  const { width, height } = firstPlace(screen);
  return {
    x: screen.x + Math.round((screen.width - width) / 2),
    y: screen.y + Math.round((screen.height - height) / 2),
    width,
    height,
  };
}
