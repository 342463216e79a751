import { readFileSync } from "node:fs";
import type { Area } from "./bounds.ts";

interface OwnWindows {
  frameless(pid: number): void;
  /** A plain dark window over the place where the browser's will be, which is white until its page has painted */
  cover(area: Area): void;
  uncover(): void;
  close(): void;
}

/** As the page's own surface */
const dark = 0x1e1d1c;
/** Milliseconds */
const longestCover = 5000;

/**
 * Treats the studio's windows on an X11 display as they open: the browser's first one loses the system's frame, so
 * that the page's title bar is the only one, and dialogs stay in front of it. Null without such a display.
 */
export async function watchWindows(): Promise<OwnWindows | null> {
  const { default: x11 } = await import("x11");
  const display = await new Promise<Parameters<Parameters<typeof x11.createClient>[0]>[1] | null>(
    (resolve) => {
      const client = x11.createClient((error, value) => resolve(error ? null : value));
      client.on("error", () => resolve(null));
    },
  );
  if (!display) return null;
  const { client } = display;
  const atom = (name: string) =>
    new Promise<number>((resolve) => client.InternAtom(false, name, (_, value) => resolve(value)));
  const names = ["_MOTIF_WM_HINTS", "_NET_WM_PID", "WM_TRANSIENT_FOR", "WINDOW", "WM_CLASS", "STRING"];
  const [hints, owner, inFrontOf, windowType, windowClass, text] = await Promise.all(names.map(atom));
  // Flags: only "decorations" is meant, and there are none.
  const none = Buffer.alloc(20);
  none.writeUInt32LE(2, 0);

  /** What the browser sets otherwise; the class is the name under which task bars know the program. */
  const wishes = [
    { name: hints, type: hints, bits: 32, value: none },
    { name: windowClass, type: text, bits: 8, value: Buffer.from("vemble\0Vemble\0") },
  ];

  let wanted = 0;
  let chosen = 0;
  let cover = 0;

  const read = (window: number, name: number) =>
    new Promise<Buffer>((resolve) =>
      client.GetProperty(0, window, name, 0, 0, 5, (error, value) =>
        resolve(error ? Buffer.alloc(0) : value.data),
      ),
    );

  /** The process has windows that are never shown; the real one is the first that says what frame it wants. */
  async function look(window: number): Promise<void> {
    const [process, now] = await Promise.all([read(window, owner), read(window, hints)]);
    const pid = process.length < 4 ? 0 : process.readUInt32LE(0);
    if (chosen && isOurChild(pid) && pid !== wanted) {
      const main = Buffer.alloc(4);
      main.writeUInt32LE(chosen);
      client.ChangeProperty(0, window, inFrontOf, windowType, 32, main);
    }
    if (pid !== wanted || !now.length) return;
    chosen ||= window;
    if (window !== chosen) return;
    for (const { name, type, bits, value } of wishes) {
      if (!(await read(window, name)).equals(value))
        client.ChangeProperty(0, window, name, type, bits, value);
    }
  }

  const telling = [owner, ...wishes.map((wish) => wish.name)];
  client.on("event", ({ name, wid, atom: changed }) => {
    if (cover && wid !== cover && (name === "MapNotify" || name === "ConfigureNotify"))
      client.RaiseWindow(cover);
    if (name === "CreateNotify") {
      client.ChangeWindowAttributes(wid, { eventMask: x11.eventMask.PropertyChange });
      // It may have told all before we listened.
      void look(wid);
    } else if (name === "PropertyNotify" && telling.includes(changed)) {
      void look(wid);
    }
  });
  function uncover(): void {
    if (cover) client.DestroyWindow(cover);
    cover = 0;
  }

  const { root } = display.screen[0];
  client.ChangeWindowAttributes(root, { eventMask: x11.eventMask.SubstructureNotify });
  return {
    frameless(pid) {
      wanted = pid;
    },
    cover({ x, y, width, height }) {
      cover = client.AllocID();
      const look = { overrideRedirect: true, backgroundPixel: dark };
      // The last row of pixels stays free: a window that is wholly hidden doesn't paint.
      client.CreateWindow(cover, root, x, y, width, height - 1, 0, 0, 0, 0, look);
      client.MapWindow(cover);
      // Whatever keeps the page from painting, the user must get at it.
      setTimeout(uncover, longestCover).unref();
    },
    uncover,
    close: () => client.terminate(),
  };
}

/** Dialogs are programs that the host has started. */
function isOurChild(pid: number): boolean {
  try {
    const status = readFileSync(`/proc/${pid}/status`, "utf8");
    return new RegExp(`^PPid:\\s*${process.pid}$`, "m").test(status);
  } catch {
    return false;
  }
}
