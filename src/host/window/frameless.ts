/**
 * Takes the system's frame off a process's first window, before it is shown, so that the page's own title bar is
 * the only one. Needs an X11 display; answers null when it can't speak with it.
 */
export async function watchForFrame(): Promise<{ removeFrom(pid: number): void; close(): void } | null> {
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
  const [hints, owner] = await Promise.all([atom("_MOTIF_WM_HINTS"), atom("_NET_WM_PID")]);
  // Flags: only "decorations" is meant, and there are none.
  const none = Buffer.alloc(20);
  none.writeUInt32LE(2, 0);

  let wanted = 0;
  let chosen = 0;

  const read = (window: number, name: number) =>
    new Promise<Buffer>((resolve) =>
      client.GetProperty(0, window, name, 0, 0, 5, (error, value) =>
        resolve(error ? Buffer.alloc(0) : value.data),
      ),
    );

  /** The process has windows that are never shown; the real one is the first that says what frame it wants. */
  async function look(window: number): Promise<void> {
    const [pid, now] = await Promise.all([read(window, owner), read(window, hints)]);
    if (pid.length < 4 || pid.readUInt32LE(0) !== wanted || !now.length) return;
    chosen ||= window;
    if (window === chosen && !now.equals(none)) client.ChangeProperty(0, window, hints, hints, 32, none);
  }

  client.on("event", ({ name, wid, atom: changed }) => {
    if (name === "CreateNotify") {
      client.ChangeWindowAttributes(wid, { eventMask: x11.eventMask.PropertyChange });
    } else if (name === "PropertyNotify" && (changed === owner || changed === hints)) {
      void look(wid);
    }
  });
  client.ChangeWindowAttributes(display.screen[0].root, { eventMask: x11.eventMask.SubstructureNotify });
  return {
    removeFrom(pid) {
      wanted = pid;
    },
    close: () => client.terminate(),
  };
}
