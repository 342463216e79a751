export type Point = readonly [x: number, y: number];
export type Modifiers = readonly string[];

type Send = (method: string, values?: Record<string, unknown>) => Promise<unknown>;

const bits: Readonly<Record<string, number>> = {
  alt: 1,
  ctrl: 2,
  control: 2,
  meta: 4,
  cmd: 4,
  command: 4,
  shift: 8,
};
const mouseTypes: Readonly<Record<string, string>> = {
  mouseDown: "mousePressed",
  mouseUp: "mouseReleased",
  mouseMove: "mouseMoved",
};
/** Key, code and the number that old listeners read */
const namedKeys: Readonly<Record<string, readonly [key: string, number: number]>> = {
  Return: ["Enter", 13],
  Enter: ["Enter", 13],
  Escape: ["Escape", 27],
  Esc: ["Escape", 27],
  Backspace: ["Backspace", 8],
  Delete: ["Delete", 46],
  Tab: ["Tab", 9],
  Left: ["ArrowLeft", 37],
  Up: ["ArrowUp", 38],
  Right: ["ArrowRight", 39],
  Down: ["ArrowDown", 40],
};

/** Pointer and keys sent to the page as if from the user. */
export function createInput(send: Send) {
  let held = false;
  const maskOf = (modifiers: Modifiers = []) =>
    modifiers.reduce((mask, name) => mask | (bits[name.toLowerCase()] ?? 0), 0);

  async function mouse(type: string, [x, y]: Point, modifiers?: Modifiers): Promise<void> {
    const wanted = mouseTypes[type] ?? type;
    if (wanted !== "mouseMoved") held = wanted === "mousePressed";
    await send("Input.dispatchMouseEvent", {
      type: wanted,
      x: Math.round(x),
      y: Math.round(y),
      modifiers: maskOf(modifiers),
      button: wanted === "mouseMoved" && !held ? "none" : "left",
      buttons: held ? 1 : 0,
      clickCount: wanted === "mouseMoved" ? 0 : 1,
    });
  }

  return {
    mouse,
    /** Press at the first point, move through the rest, release at the last. */
    async stroke(points: readonly Point[], wait: number, modifiers?: Modifiers): Promise<void> {
      await mouse("mouseMoved", points[0], modifiers);
      await mouse("mousePressed", points[0], modifiers);
      for (const point of points.slice(1)) {
        await mouse("mouseMoved", point, modifiers);
        await new Promise((resolve) => setTimeout(resolve, wait));
      }
      await mouse("mouseReleased", points.at(-1)!, modifiers);
    },
    wheel: ([x, y]: Point, deltaX: number, deltaY: number) =>
      send("Input.dispatchMouseEvent", { type: "mouseWheel", x, y, deltaX, deltaY }),
    async key(name: string, modifiers?: Modifiers): Promise<void> {
      const mask = maskOf(modifiers);
      const letter = name.length === 1;
      const [key, number] = namedKeys[name] ?? [
        letter ? (mask & 8 ? name.toUpperCase() : name.toLowerCase()) : name,
        letter ? name.toUpperCase().charCodeAt(0) : /^F\d+$/.test(name) ? 111 + Number(name.slice(1)) : 0,
      ];
      const code = /^[a-z]$/i.test(name)
        ? `Key${name.toUpperCase()}`
        : /^\d$/.test(name)
          ? `Digit${name}`
          : key;
      const text = letter && !(mask & 7) ? key : key === "Enter" ? "\r" : undefined;
      const values = { key, code, windowsVirtualKeyCode: number, modifiers: mask };
      await send("Input.dispatchKeyEvent", { type: text ? "keyDown" : "rawKeyDown", text, ...values });
      await send("Input.dispatchKeyEvent", { type: "keyUp", ...values });
    },
  };
}
