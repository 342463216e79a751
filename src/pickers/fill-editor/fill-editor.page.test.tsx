import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../tests/page/show.tsx";
import type { Gradient } from "../../design/records/index.ts";
import { FillEditor } from "./fill-editor.tsx";

interface Fill {
  colour: string;
  gradient?: Gradient | undefined;
  steps: number;
}

function Owner({ fill }: { readonly fill: Fill }) {
  const [, redraw] = useState(0);
  const set = (patch: Partial<Fill>) => {
    Object.assign(fill, patch);
    redraw((count) => count + 1);
  };
  return (
    <FillEditor
      label="Fill"
      allowNone
      colour={fill.colour}
      gradient={fill.gradient}
      onColour={(colour) => set({ colour })}
      onGradient={(gradient) => set({ gradient })}
      onStart={() => void (fill.steps += 1)}
    />
  );
}

test("a fill goes through its types, one undo step each, with two to four stops", async () => {
  const fill: Fill = { colour: "transparent", steps: 0 };
  show(<Owner fill={fill} />);
  const press = (name: string) => userEvent.click(named(name));
  await press("Linear");
  expect(fill.gradient).toMatchObject({ type: "linear", angle: 135 });
  expect(document.querySelector("[aria-label='Remove stop']")).toBeNull();
  await press("Stop");
  await press("Stop");
  expect(fill.gradient!.stops.length).toBe(4);
  expect(() => named("Stop")).toThrow();
  await press("Remove stop");
  await press("Radial");
  expect([fill.gradient!.type, fill.gradient!.stops.length]).toEqual(["radial", 3]);
  await press("None");
  await press("Solid");
  expect([fill.colour, fill.gradient, fill.steps]).toEqual(["#eaa6c4", undefined, 7]);
});
