/*
 * Draws the library for inspection by eye: each shape once with its defaults and, if it has
 * parameters, twice more with all of them at their least and at their greatest.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { tracePath } from "../vector-path.ts";
import { makeLibraryShape, shapeLibrary } from "./shape-library.ts";

const samples: Sample[] = shapeLibrary.flatMap((shape) => {
  const extremes = (["min", "max"] as const).map((end) =>
    Object.fromEntries(shape.params.map((param) => [param.key, param[end]])),
  );
  return [{}, ...(shape.params.length ? extremes : [])].map(
    (values, index): Sample => ({
      name: shape.name + ["", " · least", " · most"][index],
      width: 150,
      height: 150,
      draw(canvas) {
        const context = canvas.getContext("2d")!;
        const path = makeLibraryShape(shape, values);
        context.fillStyle = context.strokeStyle = "#6f2d72";
        context.lineWidth = 4;
        context.beginPath();
        tracePath(context, path, 120, 120, 15, 15);
        if (shape.open) context.stroke();
        else context.fill(path.fillRule ?? "nonzero");
        context.strokeStyle = "#d8d2dc";
        context.lineWidth = 1;
        // The shape's box runs from 15 to 135; the half pixel lays the one-pixel frame on whole
        // pixels just outside it.
        context.strokeRect(14.5, 14.5, 121, 121);
      },
    }),
  );
});

export default samples;
