import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { ColourField } from "../../kit/index.ts";
import { ColourPanel } from "./colour-panel.tsx";
import { ColourPickerPopover } from "./colour-picker-popover.tsx";
import { panelRecent, pickerRecent } from "./recent-colours.ts";

beforeEach(() => localStorage.clear());

interface Log {
  readonly live: string[];
  readonly final: string[];
}

function Panel({ log, start }: { readonly log: Log; readonly start: string }) {
  const [fill, setFill] = useState(start);
  const nothing = () => {};
  return (
    <ColourPanel
      fill={fill}
      stroke="none"
      active="fill"
      onActive={nothing}
      onSwap={nothing}
      onDefault={nothing}
      onClose={nothing}
      designColours={["#808080"]}
      targetLabel="Moon"
      onChange={(_, colour, live) => {
        setFill(colour);
        (live ? log.live : log.final).push(colour);
      }}
    />
  );
}

test("the hue survives black and grey, and a drag is final once", async () => {
  const log: Log = { live: [], final: [] };
  show(<Panel log={log} start="#12303a" />);
  const hue = named<HTMLInputElement>("Hue");
  const before = hue.value;
  const square = named("Saturation and brightness");
  const { left, bottom } = square.getBoundingClientRect();
  await hand.press(square);
  await hand.move({ x: left + 40, y: bottom + 20 }, 1);
  expect(log.live.at(-1)).toBe("#000000");
  await hand.release();
  expect(log.final).toEqual(["#000000"]);
  expect(panelRecent.read()).toEqual(["#000000"]);
  expect(hue.value).toBe(before);
  await userEvent.click(named("#808080"));
  expect([hue.value, log.final.at(-1)]).toEqual([before, "#808080"]);
});

test("hex digits count at three and six, and a pasted rgb(…) is read whole", async () => {
  const log: Log = { live: [], final: [] };
  show(<Panel log={log} start="#ffffff" />);
  const input = named<HTMLInputElement>("Hex colour");
  await userEvent.fill(input, "12g4z5");
  expect([input.value, log.live]).toEqual(["1245", []]);
  await userEvent.fill(input, "rgb(239, 169, 143)");
  expect([input.value, log.live]).toEqual(["efa98f", ["#efa98f"]]);
  await userEvent.tab();
  expect(log.final).toEqual(["#efa98f"]);
});

function Field({ log }: { readonly log: string[] }) {
  const [colour, setColour] = useState("#efa98f");
  return (
    <div className="scope">
      <ColourField
        label="Fill"
        allowNone
        value={colour}
        onStart={() => log.push("start")}
        onEnd={() => log.push("end")}
        onChange={(next) => {
          log.push(next);
          setColour(next);
        }}
      />
      <ColourPickerPopover scope=".scope" designColours={[]} swatches={["#25706a"]} />
    </div>
  );
}

test("the picker writes into the field it was opened from, a gesture at a time", async () => {
  const log: string[] = [];
  show(<Field log={log} />);
  await hand.click(named("Fill"));
  await userEvent.fill(named("Hex colour"), "#fa3");
  await userEvent.fill(named("Hex colour"), "rgb(0, 128, 255)");
  await userEvent.click(named("Use #25706a"));
  expect(log).toEqual(["start", "#ffaa33", "#0080ff", "end", "start", "#25706a", "end"]);
  await userEvent.keyboard("{Escape}");
  expect(document.querySelector("[aria-label='Colour picker']")).toBeNull();
  expect(pickerRecent.read()).toEqual(["#25706a"]);

  await hand.click(named("Fill"));
  await userEvent.click(named("No colour", document.querySelector(".vmcp-line")!));
  expect(log.at(-2)).toBe("none");
  expect(named<HTMLInputElement>("Fill hex").value).toBe("None");
});

test.each([
  ["that the first of several things has", "#25706a", true],
  ["white, where there is none", "none", false],
])("a colour can be picked %s", async (_name, value, mixed) => {
  const colour = mixed ? value : "#ffffff";
  const given: string[] = [];
  const log = (what: string) => void given.push(what);
  show(
    <div className="scope">
      <ColourField label="Fill" value={value} mixed={mixed} onChange={log} onEnd={() => log("end")} />
      <ColourPickerPopover scope=".scope" designColours={[]} swatches={[colour]} />
    </div>,
  );
  await hand.click(named("Fill"));
  await userEvent.click(named(`Use ${colour}`));
  await userEvent.keyboard("{Escape}");
  expect(given).toEqual([colour, "end"]);
});
