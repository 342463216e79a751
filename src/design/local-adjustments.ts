import { newID } from "../base/id.ts";
import type { LocalAdjustment, LocalStroke, Point, Rect } from "./records/index.ts";

type Kind = LocalAdjustment["kind"];
type Locals = readonly LocalAdjustment[];

/** Drawn on the photo by one gesture; everything in fractions 0..1 of the picture. */
export type DrawnLocal =
  | { readonly kind: "linear"; readonly from: Point; readonly to: Point }
  | { readonly kind: "radial"; readonly centre: Point; readonly radius: Point }
  | { readonly kind: "brush"; readonly stroke: LocalStroke };

const beginnings: Readonly<Record<Kind, Pick<LocalAdjustment, "adj" | "feather"> & { name: string }>> = {
  linear: { name: "Linear", feather: 50, adj: { exposure: -30 } },
  radial: { name: "Radial", feather: 50, adj: { exposure: 25 } },
  brush: { name: "Brush", feather: 50, adj: { exposure: 25 } },
  sky: { name: "Sky", adj: { exposure: -15, saturation: 10 } },
};

/** Begins with a visible effect, so that its place can be judged. */
export function newLocal(locals: Locals, kind: Kind): LocalAdjustment {
  const { name, ...fields } = beginnings[kind];
  const number = 1 + locals.filter((local) => local.kind === kind).length;
  return { id: newID(), name: `${name} ${number}`, kind, ...fields };
}

/** The active one gets the new shape or stroke when it is of that kind, else another one begins. */
export function withDrawnLocal(
  locals: Locals,
  drawn: DrawnLocal,
  active: string | null,
): { readonly locals: Locals; readonly id: string } {
  const known = locals.find(({ id, kind }) => id === active && kind === drawn.kind);
  const before = known ?? newLocal(locals, drawn.kind);
  const next: LocalAdjustment =
    drawn.kind === "brush"
      ? { ...before, strokes: [...(before.strokes ?? []), drawn.stroke] }
      : { ...before, ...drawn };
  return { id: next.id, locals: known ? locals.with(locals.indexOf(known), next) : [...locals, next] };
}

/** The same places once a part of the picture, in fractions of it, has become the whole one. */
export function localsInPart(locals: Locals, { x, y, w, h }: Rect): Locals {
  const place = (point: Point): Point => ({ x: (point.x - x) / w, y: (point.y - y) / h });
  return locals.map((local) => {
    const { from, to, centre, radius, strokes } = local;
    return {
      ...local,
      ...(from && { from: place(from) }),
      ...(to && { to: place(to) }),
      ...(centre && { centre: place(centre) }),
      ...(radius && { radius: { x: radius.x / w, y: radius.y / h } }),
      ...(strokes && {
        strokes: strokes.map((stroke) => ({
          ...stroke,
          points: stroke.points.map(place),
          size: stroke.size / w,
        })),
      }),
    };
  });
}
