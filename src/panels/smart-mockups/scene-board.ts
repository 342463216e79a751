import type { SmartMockupScene } from "../../render/mockups/smart/scene.ts";
import { createScenePreview, type SceneArt } from "../../render/mockups/smart/scene-pictures.ts";

interface Look {
  readonly colour: string;
  readonly art: SceneArt | null;
}

interface Place {
  readonly canvas: HTMLCanvasElement;
  readonly draw: ReturnType<typeof createScenePreview>;
  readonly onDrawn: (() => void) | undefined;
  drawn: Look | null;
}

/** Milliseconds of a frame for pictures; the rest is the pointer's. */
const share = 12;

/**
 * Keeps pictures of scenes up to date, a few in each frame. Those that have waited longest come first, always with the
 * newest look: while a colour is dragged nothing queues up, and none stays behind.
 */
export function createSceneBoard() {
  const places = new Set<Place>();
  let look: Look = { colour: "#ffffff", art: null };
  let frame = 0;

  function draw(): void {
    frame = 0;
    const end = performance.now() + share;
    for (const place of places) {
      if (place.drawn === look) continue;
      const picture = place.draw(look.colour, look.art);
      const { canvas } = place;
      if (canvas.width !== picture.width || canvas.height !== picture.height)
        Object.assign(canvas, { width: picture.width, height: picture.height });
      canvas.getContext("2d")!.drawImage(picture, 0, 0);
      if (!place.drawn) place.onDrawn?.();
      place.drawn = look;
      // It goes to the end of the row.
      places.delete(place);
      places.add(place);
      if (performance.now() > end) break;
    }
    request();
  }

  function request(): void {
    if (!frame && [...places].some(({ drawn }) => drawn !== look)) frame = requestAnimationFrame(draw);
  }

  return {
    /** Draws the scene on that canvas, as wide as asked, until the returned call. `onDrawn` hears of the first time. */
    show(
      scene: SmartMockupScene,
      canvas: HTMLCanvasElement,
      width: number,
      onDrawn?: () => void,
    ): () => void {
      const place: Place = { canvas, draw: createScenePreview(scene, width), onDrawn, drawn: null };
      places.add(place);
      request();
      return () => {
        places.delete(place);
      };
    },
    dress(next: Look): void {
      look = next;
      request();
    },
    dispose: () => cancelAnimationFrame(frame),
  };
}

export type SceneBoard = ReturnType<typeof createSceneBoard>;
