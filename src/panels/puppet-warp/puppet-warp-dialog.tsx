/*
 * Lets the user bend a picture by setting and dragging pins, and hands the resulting field to the
 * caller on OK. The list of pins is the one source for the preview, the mesh and the pin marks,
 * and it is replaced, not changed in place, so that former lists can serve as undo steps. Each new
 * list leads to a rough draw in the next frame and a sharp one after a rest. A press finds or adds
 * a pin and holds it, moves shift the held pin, and the end of the stroke lets it go.
 */
import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { newID } from "../../base/id.ts";
import { clamp } from "../../base/maths.ts";
import { altKey } from "../../base/platform.ts";
import type { Point } from "../../design/records/index.ts";
import { Button, CheckBox, ProViewSwitch } from "../../kit/index.ts";
import { isAtRest, type PuppetPin, puppetMap } from "../../photo/puppet/puppet-map.ts";
import { meshSize } from "../../render/bend/field-through.ts";
import type { BendDialogProps } from "../large-tool/bend-dialog.ts";
import { BrushStage, Sheet } from "../large-tool/brush-stage.tsx";
import { LargeTool } from "../large-tool/large-tool.tsx";
import { useToolKeys } from "../large-tool/tool-keys.ts";
import { loadPuppetPreview, type PuppetPreview } from "./puppet-preview.ts";
import "./puppet-warp.css";

const densities = [
  { value: "fewer", label: "Fewer points" },
  { value: "normal", label: "Normal" },
  { value: "more", label: "More points" },
] as const;
type Density = (typeof densities)[number]["value"];

/** Pieces of the mesh along the picture's longer side */
const counts: Readonly<Record<Density, number>> = { fewer: 24, normal: 44, more: 72 };

/** Screen pixels around a pin in which a press takes hold of it */
const grip = 11;
/** Milliseconds of rest after which the picture is shown as fine as it is */
const rest = 250;

export function PuppetWarpDialog({ name, page, picture, onApply, onClose }: BendDialogProps) {
  const [preview, setPreview] = useState<PuppetPreview | null>(null);
  const [pins, setPins] = useState<readonly PuppetPin[]>([]);
  // Whole lists of pins, the newest last; undo puts the last one back.
  const [past, setPast] = useState<readonly (readonly PuppetPin[])[]>([]);
  const [selected, setSelected] = useState<string | null>(null);
  const [density, setDensity] = useState<Density>("normal");
  const [mesh, setMesh] = useState(true);
  const [applying, setApplying] = useState(false);
  // A ref and not state: moves must see the held pin at once, and holding one changes nothing on
  // screen.
  const held = useRef<string | null>(null);
  const count = counts[density];

  // Loading takes a while, so a preview that arrives after the dialog has closed or the picture
  // has changed is dropped.
  useEffect(() => {
    let open = true;
    if (picture) void loadPuppetPreview(picture).then((loaded) => open && setPreview(loaded));
    return () => {
      open = false;
    };
  }, [picture]);
  // Any change of pins or density cancels the frame and the timer still waiting. During a drag
  // this gives at most one rough draw per frame, and sharpening starts only after 250 ms without a
  // change. A sharpen already running isn't cancelled here; the next draw makes its result out of
  // date.
  useEffect(() => {
    if (!preview) return undefined;
    const frame = requestAnimationFrame(() => preview.draw(pins, count));
    const timer = setTimeout(() => void preview.sharpen(pins, count), rest);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [preview, pins, count]);

  // Records the list as it was before the change. Everything that should be a step of its own for
  // undo goes through here; drag doesn't.
  const change = (next: readonly PuppetPin[]) => {
    setPast((steps) => [...steps, pins]);
    setPins(next);
  };
  const remove = (id: string | null) => {
    if (!id) return;
    change(pins.filter((pin) => pin.id !== id));
    setSelected(null);
  };
  const undo = () => {
    // An empty list is still truthy, so undo can go back to having no pins; only an empty history
    // gives undefined.
    const before = past.at(-1);
    if (!before || applying) return;
    setPins(before);
    setPast(past.slice(0, -1));
  };
  const deleteSelected = () => remove(selected);
  useToolKeys({ undo, letters: { delete: deleteSelected, backspace: deleteSelected } });

  // The stage gives places as fractions of the picture, while pins are kept in picture pixels. The
  // handlers that call this belong to a stage that is shown only once there is a picture.
  const inPixels = ({ x, y }: Point): Point => ({ x: x * picture!.width, y: y * picture!.height });
  const press = (at: Point, event: PointerEvent) => {
    if (!preview || applying || at.x < 0 || at.y < 0 || at.x > 1 || at.y > 1) return;
    const to = inPixels(at);
    // Screen pixels for each picture pixel, so that the grip stays the same size on screen. With
    // 6000 pixels shown 600 wide this is 0.1: a pin 100 pixels away measures 10 and is hit, one
    // 110 away measures 11 and is not. Where pins overlap, the earliest in the list wins.
    const scale = event.currentTarget.getBoundingClientRect().width / picture!.width;
    const hit = pins.find((pin) => Math.hypot(pin.to.x - to.x, pin.to.y - to.y) * scale < grip);
    if (hit && event.altKey) return remove(hit.id);
    // A new pin holds what is seen under the pointer, which in a bent picture comes from
    // elsewhere. Taking the pressed place as its origin too would pull the picture out of its
    // present shape.
    const pin = hit ?? { id: newID(), from: preview.contentAt(to), to };
    // The list is recorded even when a pin is only taken hold of, so that undo returns it to where
    // it stood before the drag.
    change(hit ? pins : [...pins, pin]);
    setSelected(pin.id);
    held.current = pin.id;
  };
  const drag = (at: Point) => {
    const id = held.current;
    if (!id) return;
    // A pin may leave the picture by half its width or height, so on 6000 pixels x runs from -3000
    // to 9000.
    const to = inPixels({ x: clamp(at.x, -0.5, 1.5), y: clamp(at.y, -0.5, 1.5) });
    // Sets the pins without recording them: the press has already stored the step, and one drag is
    // undone as a whole.
    setPins((all) => all.map((pin) => (pin.id === id ? { ...pin, to } : pin)));
  };

  const apply = async () => {
    // This holds for an empty list as well, so without pins, or with none moved, the dialog closes
    // and the picture isn't touched.
    if (pins.every(isAtRest)) return onClose();
    setApplying(true);
    await onApply(preview!.whole(pins, count));
    onClose();
  };

  return (
    <LargeTool
      title="Puppet warp"
      eyebrow="Pin it, then bend it"
      icon="puppet"
      changed={pins.length > 0}
      onClose={onClose}
      busy={applying ? "Bending the full-size picture…" : preview ? null : "Getting the picture ready…"}
      subject={
        <>
          <b>{name}</b>
          {picture && ` · ${picture.width} × ${picture.height}`}
        </>
      }
      end={
        <Button kind="primary" disabled={!preview || applying} onClick={() => void apply()}>
          OK
        </Button>
      }
      bar={
        <>
          <span>Mesh</span>
          <ProViewSwitch label="Mesh" value={density} options={densities} onChange={setDensity} />
          <CheckBox label="Show mesh" checked={mesh} onChange={setMesh} />
          <div className="back">
            <span>{counted(pins.length, "pin")}</span>
            <Button
              kind="quiet"
              disabled={!pins.length}
              onClick={() => change(pins.map((pin) => ({ ...pin, to: pin.from })))}
            >
              Relax
            </Button>
            <Button kind="quiet" disabled={!pins.length} onClick={() => change([])}>
              Remove all
            </Button>
          </div>
        </>
      }
      hint={
        <>
          <b>Click</b> to add pins on the parts that should stay or move · <b>drag</b> a pin to bend ·{" "}
          <b>{altKey}-click</b> or Delete removes one. Three or more pins give the most natural bends.
          <br />
          Parts that move off the picture's edge are trimmed — give the picture room first if you need it.
        </>
      }
    >
      {preview && picture && (
        <BrushStage
          label="Picture"
          ratio={picture.width / picture.height}
          onStart={press}
          onMove={drag}
          onEnd={() => {
            held.current = null;
          }}
        >
          <div className="vm3-puppet" style={{ background: page }}>
            <Sheet canvas={preview.canvas} />
            <Sheet canvas={preview.finest} />
            {mesh && <Mesh pins={pins} count={Math.round(count / 3)} w={picture.width} h={picture.height} />}
            {pins.map(({ id, to }) => (
              <i
                key={id}
                className={id === selected ? "pin on" : "pin"}
                style={
                  {
                    left: `${(100 * to.x) / picture.width}%`,
                    top: `${(100 * to.y) / picture.height}%`,
                  } as CSSProperties
                }
              />
            ))}
          </div>
        </BrushStage>
      )}
    </LargeTool>
  );
}

/**
 * Sizes and pins are in picture pixels. The count passed in is a third of the chosen density, 15
 * for 44, so the lines shown are coarser than the mesh that bends the picture.
 */
interface MeshProps {
  readonly pins: readonly PuppetPin[];
  readonly count: number;
  readonly w: number;
  readonly h: number;
}

/** The lines of an even grid, bent as the picture is */
function Mesh({ pins, count, w, h }: MeshProps) {
  const { columns, rows } = meshSize(w, h, count);
  // One more point than pieces, so that both ends of a line are included.
  const line = (length: number, placeOf: (step: number) => Point) =>
    Array.from({ length: length + 1 }, (_, step) => {
      // The same map that the preview's fields are built from, here in pixels instead of cells, so
      // the lines follow the picture.
      const { x, y } = puppetMap(placeOf(step), pins);
      return `${x.toFixed(1)},${y.toFixed(1)}`;
    }).join(" ");
  const across = Array.from({ length: rows + 1 }, (_, row) =>
    line(columns, (column) => ({ x: (column / columns) * w, y: (row / rows) * h })),
  );
  const down = Array.from({ length: columns + 1 }, (_, column) =>
    line(rows, (row) => ({ x: (column / columns) * w, y: (row / rows) * h })),
  );
  // The view box is the picture's own size, so mapped points need no scaling. Crisp edges suit
  // only the straight lines of a grid without pins; bent ones are left smooth.
  return (
    <svg viewBox={`0 0 ${w} ${h}`} shapeRendering={pins.length ? undefined : "crispEdges"} aria-hidden="true">
      {[...across, ...down].map((points, index) => (
        <polyline key={index} points={points} />
      ))}
    </svg>
  );
}
