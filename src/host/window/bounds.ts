/** `window.json`: the normal frame in screen points, and whether the window was maximised */
export interface WindowState {
  readonly x?: number;
  readonly y?: number;
  readonly width: number;
  readonly height: number;
  readonly maximized?: boolean;
  /** What the window really covered, maximised or not, in pixels of the screen */
  readonly covered?: Area;
}

export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export const smallest = { width: 980, height: 620 };

/** Of a first start, until the screen is known */
export const usualPlace: WindowState = { width: 1600, height: 1000 };

/** The size of a first start, on a screen with this room for windows */
export function firstPlace(room: Area): WindowState {
  return { width: Math.min(usualPlace.width, room.width), height: Math.min(usualPlace.height, room.height) };
}

/** What was stored, or null when it can't be a window. */
export function readPlace(stored: unknown): WindowState | null {
  const place = stored as Partial<Record<keyof WindowState, unknown>> | null;
  const numbers = [place?.width, place?.height];
  if (!numbers.every((value) => typeof value === "number" && Number.isFinite(value) && value > 0))
    return null;
  const { x, y, width, height, maximized, covered } = place as WindowState;
  const placed = Number.isFinite(x) && Number.isFinite(y);
  const whole = covered && [covered.x, covered.y, covered.width, covered.height].every(Number.isInteger);
  return {
    ...(placed && { x, y }),
    width,
    height,
    maximized: maximized === true,
    ...(whole && { covered }),
  };
}

/** Brings a window whose title bar can't be reached, such as one on a screen that is gone, back into view. */
export function intoView(place: WindowState, screens: readonly Area[]): WindowState {
  const { x, y } = place;
  if (x === undefined || y === undefined || !screens.length) return place;
  const reachable = screens.some((screen) => {
    const across = Math.min(x + place.width, screen.x + screen.width) - Math.max(x, screen.x);
    return across >= 120 && y >= screen.y - 8 && y <= screen.y + screen.height - 46;
  });
  if (reachable) return place;
  const [screen] = screens;
  const width = Math.min(place.width, screen.width);
  const height = Math.min(place.height, screen.height);
  return {
    ...place,
    width,
    height,
    x: screen.x + Math.round((screen.width - width) / 2),
    y: screen.y + Math.round((screen.height - height) / 2),
  };
}
