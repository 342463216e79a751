import { BoxGeometry, Group, Mesh } from "three";
import { expect, test } from "vitest";
import { outlineOf } from "./outline.ts";

test("the corners around a thing lie on it, however it is turned", () => {
  const shape = new BoxGeometry(2, 1, 0.5);
  shape.computeBoundingBox();
  const root = new Group().add(new Mesh(shape));
  root.rotation.set(0.3, 0.8, 0.2);
  root.updateMatrixWorld(true);
  const [first, right, top, , front] = outlineOf(root)!;
  const edges = [right, top, front].map((corner) =>
    Math.hypot(corner!.x - first!.x, corner!.y - first!.y, corner!.z - first!.z),
  );
  for (const [place, length] of [2, 1, 0.5].entries()) expect(edges[place]).toBeCloseTo(length);
});
