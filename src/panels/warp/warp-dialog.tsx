import { type PointerEvent, useEffect, useMemo, useRef, useState } from "react";
import type { Quad } from "../../design/homography.ts";
import type { Point } from "../../design/records/index.ts";
import {
  evenMesh,
  isSound,
  type WarpSpec,
  type WarpStyle,
  warpMap,
  warpStyles,
} from "../../design/warp/warp-map.ts";
import { Button, ProSlider, ProViewSwitch } from "../../kit/index.ts";
import { BrushStage, Sheet } from "../large-tool/brush-stage.tsx";
import { LargeTool, Tile } from "../large-tool/large-tool.tsx";
import { createWarpPreview, type WarpPreview } from "./warp-preview.ts";
import "./warp.css";

export type WarpMode = WarpSpec["mode"];

const modes = [
  { value: "style", label: "Warp styles" },
  { value: "mesh", label: "Mesh" },
  { value: "corners", label: "Free distort" },
] as const;
const titles: Readonly<Record<WarpMode, string>> = {
  style: "Warp",
  mesh: "Mesh warp",
  corners: "Free distort",
};
const hints: Readonly<Record<WarpMode, string>> = {
  style: "",
  mesh: "Drag the points on the preview. The art bends smoothly between them. ",
  corners: "Drag the four corners — great for putting artwork on a sign, a box or a wall at an angle. ",
};
const directions = [
  { value: "horizontal", label: "Horizontal" },
  { value: "vertical", label: "Vertical" },
] as const;

const square: Quad = [
  { x: 0, y: 0 },
  { x: 1, y: 0 },
  { x: 1, y: 1 },
  { x: 0, y: 1 },
];
/** Screen pixels around a handle in which a press takes hold of it */
const grip = 16;

interface WarpDialogProps {
  readonly name: string;
  readonly page: string;
  readonly firstMode: WarpMode;
  /** The selection, drawn alone; null while it is being made ready */
  readonly art: HTMLCanvasElement | null;
  readonly onApply: (spec: WarpSpec) => Promise<void>;
  readonly onClose: () => void;
}

export function WarpDialog({ name, page, firstMode, art, onApply, onClose }: WarpDialogProps) {
  const [mode, setMode] = useState<WarpMode>(firstMode);
  const [style, setStyle] = useState<WarpStyle>("arc");
  const [upright, setUpright] = useState(false);
  const [bend, setBend] = useState(50);
  const [horizontal, setHorizontal] = useState(0);
  const [vertical, setVertical] = useState(0);
  const [size, setSize] = useState(4);
  const [points, setPoints] = useState<readonly Point[]>(() => evenMesh(4));
  const [corners, setCorners] = useState(square);
  const [dragged, setDragged] = useState(false);
  const [applying, setApplying] = useState(false);
  const held = useRef<number | null>(null);
  const preview = useMemo(() => (art ? createWarpPreview(art) : null), [art]);

  const spec = useMemo((): WarpSpec => {
    if (mode === "mesh") return { mode, size, points };
    if (mode === "corners") return { mode, corners };
    return {
      ...{ mode, style, upright },
      ...{ bend: bend / 100, horizontal: horizontal / 100, vertical: vertical / 100 },
    };
  }, [mode, size, points, corners, style, upright, bend, horizontal, vertical]);
  useEffect(() => {
    if (!preview) return undefined;
    const frame = requestAnimationFrame(() => preview.draw(spec));
    return () => cancelAnimationFrame(frame);
  }, [preview, spec]);

  const handles = mode === "mesh" ? points : mode === "corners" ? corners : [];
  const inUnits = (at: Point, { toUnit, size: sheet }: WarpPreview): Point =>
    toUnit({ x: at.x * sheet.w, y: at.y * sheet.h });
  const press = (at: Point, event: PointerEvent) => {
    if (!preview || applying) return;
    const { width } = event.currentTarget.getBoundingClientRect();
    const { w, h } = preview.size;
    const far = handles.map((handle) => {
      const { x, y } = preview.toSheet(handle);
      return (Math.hypot(x - at.x * w, y - at.y * h) * width) / w;
    });
    const nearest = far.indexOf(Math.min(...far));
    held.current = far[nearest] < grip ? nearest : null;
  };
  const drag = (at: Point) => {
    const place = held.current;
    if (place === null || !preview) return;
    const to = inUnits(at, preview);
    setDragged(true);
    if (mode === "mesh") setPoints((all) => all.with(place, to));
    else
      setCorners((all) => {
        const next = all.with(place, to) as unknown as Quad;
        return isSound(next) ? next : all;
      });
  };
  const resize = (next: number) => {
    setSize(next);
    setPoints(evenMesh(next));
  };

  return (
    <LargeTool
      title={titles[mode]}
      eyebrow="Envelope distort"
      icon="warp"
      className="vm3-warp"
      changed={dragged}
      onClose={onClose}
      busy={applying ? "Warping…" : preview ? null : "Getting the art ready…"}
      subject={<b>{name}</b>}
      end={
        <Button
          kind="primary"
          disabled={!preview || applying}
          onClick={async () => {
            setApplying(true);
            await onApply(spec);
            onClose();
          }}
        >
          Warp
        </Button>
      }
      which={
        mode === "style" &&
        preview && (
          <div className="vm3-tiles">
            {warpStyles.map(({ id, label }) => (
              <Tile key={id} label={label} active={id === style} onClick={() => setStyle(id)}>
                <span className="art" style={{ background: page }}>
                  <Sheet canvas={preview.tiles.get(id)!} />
                </span>
              </Tile>
            ))}
          </div>
        )
      }
      bar={
        <>
          <ProViewSwitch label="Mode" value={mode} options={modes} onChange={setMode} />
          {mode === "style" && (
            <>
              <ProViewSwitch
                label="Direction"
                value={upright ? "vertical" : "horizontal"}
                options={directions}
                onChange={(way) => setUpright(way === "vertical")}
              />
              <Distortion label="Bend" value={bend} onChange={setBend} />
              <Distortion label="Horizontal distortion" value={horizontal} onChange={setHorizontal} />
              <Distortion label="Vertical distortion" value={vertical} onChange={setVertical} />
            </>
          )}
          {mode === "mesh" && <ProSlider label="Grid" value={size} min={1} max={6} onChange={resize} />}
          {mode !== "style" && (
            <div className="back">
              <Button
                kind="quiet"
                onClick={() => (mode === "mesh" ? setPoints(evenMesh(size)) : setCorners(square))}
              >
                {mode === "mesh" ? "Reset mesh" : "Reset corners"}
              </Button>
            </div>
          )}
        </>
      }
      hint={`${hints[mode]}Text is turned into outlines first. Pictures are redrawn at full quality through the same warp.`}
    >
      {preview && (
        <BrushStage
          label="Preview"
          ratio={preview.size.w / preview.size.h}
          onStart={press}
          onMove={drag}
          onEnd={() => {
            held.current = null;
          }}
        >
          <div className="sheet" style={{ background: page }}>
            <Sheet canvas={preview.canvas} />
            {mode !== "style" && <Lines spec={spec} preview={preview} />}
            {handles.map((handle, place) => {
              const { x, y } = preview.toSheet(handle);
              const { w, h } = preview.size;
              return (
                <i
                  key={place}
                  className={mode === "mesh" ? "handle round" : "handle"}
                  style={{ left: `${(100 * x) / w}%`, top: `${(100 * y) / h}%` }}
                />
              );
            })}
          </div>
        </BrushStage>
      )}
    </LargeTool>
  );
}

interface DistortionProps {
  readonly label: string;
  readonly value: number;
  readonly onChange: (value: number) => void;
}

const Distortion = (props: DistortionProps) => (
  <ProSlider {...props} min={-100} max={100} centre={0} suffix="%" />
);

const samples = 24;

/** The lines between the handles, bent as the art is */
function Lines({ spec, preview }: { readonly spec: WarpSpec; readonly preview: WarpPreview }) {
  const map = warpMap(spec);
  const count = spec.mode === "mesh" ? spec.size : 1;
  const line = (placeOf: (along: number) => Point) =>
    Array.from({ length: samples + 1 }, (_, sample) => {
      const { x, y } = preview.toSheet(map(placeOf(sample / samples)));
      return `${x.toFixed(1)},${y.toFixed(1)}`;
    }).join(" ");
  const lines = Array.from({ length: count + 1 }, (_, place) => place / count).flatMap((at) => [
    line((along) => ({ x: along, y: at })),
    line((along) => ({ x: at, y: along })),
  ]);
  return (
    <svg viewBox={`0 0 ${preview.size.w} ${preview.size.h}`} aria-hidden="true">
      {lines.map((points) => (
        <polyline key={points} points={points} />
      ))}
    </svg>
  );
}
