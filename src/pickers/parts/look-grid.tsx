import { memo, useEffect, useLayoutEffect, useRef } from "react";
import { idle } from "../../base/idle.ts";
import { context2D } from "../../render/canvas.ts";
import "./parts.css";

export interface Look {
  readonly id: string;
  readonly name: string;
  readonly title?: string;
  /** Two colours that stand for it until its picture is drawn */
  readonly swatch?: readonly [string, string];
  /** Its picture, as large as the grid's pictures are */
  readonly draw: () => CanvasImageSource | Promise<CanvasImageSource>;
}

/** Pixels of a picture, two for each of the screen's */
export const lookSize = { width: 144, height: 92 } as const;

interface LookGridProps {
  readonly label: string;
  /** Keep the list: another one is drawn anew */
  readonly looks: readonly Look[];
  readonly active?: string | undefined;
  readonly size?: { readonly width: number; readonly height: number };
  /** One line that scrolls sideways */
  readonly strip?: boolean;
  readonly onPick: (id: string) => void;
}

/** Ready-made settings, each with a picture of what it does. */
export const LookGrid = memo(function LookGrid(props: LookGridProps) {
  const { label, looks, active, size = lookSize, strip, onPick } = props;
  const grid = useRef<HTMLDivElement>(null);
  useEffect(() => {
    let over = false;
    const draw = async () => {
      for (const [place, look] of looks.entries()) {
        await idle();
        if (over) return;
        const picture = await look.draw();
        const canvas = grid.current?.querySelectorAll("canvas")[place];
        if (over || !canvas) return;
        const context = context2D(canvas);
        context.clearRect(0, 0, canvas.width, canvas.height);
        context.drawImage(picture, 0, 0, canvas.width, canvas.height);
      }
    };
    void draw();
    return () => {
      over = true;
    };
  }, [looks]);
  // The chosen one is in sight at first.
  useLayoutEffect(() => {
    const chosen = grid.current!.querySelector<HTMLElement>(".active");
    if (!chosen) return;
    const { clientWidth, clientHeight } = grid.current!;
    grid.current!.scrollTo(chosen.offsetLeft - clientWidth / 2, chosen.offsetTop - clientHeight / 2);
  }, []);
  return (
    <div
      className={`vm3-looks ${strip ? "strip" : ""}`}
      role="group"
      aria-label={label}
      ref={grid}
      data-arrows
    >
      {looks.map(({ id, name, title, swatch }) => (
        <button
          type="button"
          key={id}
          title={title ?? name}
          className={id === active ? "active" : ""}
          aria-pressed={active === undefined ? undefined : id === active}
          onClick={() => onPick(id)}
        >
          <canvas {...size} style={swatch && { background: `linear-gradient(135deg, ${swatch.join()})` }} />
          <span>{name}</span>
        </button>
      ))}
    </div>
  );
});
