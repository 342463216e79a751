import { type ReactNode, useState } from "react";
import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { ColourField, Modal, NumberField, Select, Slider, TextField } from "../index.ts";

/** An owner as panels are: a step of undo when a gesture starts, every change live. */
function createLog<Value>(value: Value) {
  return { value, steps: [] as Value[], ends: 0 };
}

interface OwnerProps<Value> {
  readonly log: ReturnType<typeof createLog<Value>>;
  readonly children: (field: {
    value: Value;
    onChange: (value: Value) => void;
    onStart: () => void;
    onEnd: () => void;
  }) => ReactNode;
}

function Owner<Value>({ log, children }: OwnerProps<Value>) {
  const [value, setValue] = useState(log.value);
  return children({
    value,
    onChange(next) {
      log.value = next;
      setValue(next);
    },
    onStart: () => void log.steps.push(log.value),
    onEnd: () => void (log.ends += 1),
  });
}

test("a number scrubs in one undo step, in its own precision and limits", async () => {
  const log = createLog(20);
  const place = show(
    <Owner log={log}>
      {(field) => <NumberField label="Size" step={0.5} precision={1} max={100} {...field} />}
    </Owner>,
  );
  const label = place.querySelector("span")!;
  await hand.press(label);
  expect(log.steps).toEqual([]);
  await hand.dragBy(7, 0, true);
  expect(log.value).toBe(55);
  expect(named<HTMLInputElement>("Size").value).toBe("55.0");
  await hand.dragBy(40, 0, true);
  expect(log.value).toBe(100);
  await hand.release();
  expect([log.steps, log.ends]).toEqual([[20], 1]);

  await hand.press(label);
  await hand.dragBy(-30, 0);
  expect(log.value).toBe(85);
  await userEvent.keyboard("{Escape}");
  expect(log.value).toBe(100);
  await hand.dragBy(-30, 0);
  await hand.release();
  expect(log.value).toBe(100);
});

test("a number is typed, summed, stepped, and left alone when it is only visited", async () => {
  const log = createLog(860);
  show(<Owner log={log}>{(field) => <NumberField label="W" min={0} {...field} />}</Owner>);
  const input = named<HTMLInputElement>("W");
  const type = async (text: string) => {
    await userEvent.click(input);
    await userEvent.keyboard(text);
  };

  await userEvent.click(input);
  await userEvent.tab();
  expect(log.steps).toEqual([]);
  await type("1080/2 + 24{Enter}");
  expect([log.value, log.steps, log.ends]).toEqual([564, [860], 1]);
  await type("40{Escape}");
  expect([log.value, input.value]).toEqual([564, "564"]);
  await type("abc{Enter}");
  expect([log.value, input.value]).toEqual([564, "564"]);
  await type("-8{Enter}");
  expect(log.value).toBe(0);
  await type("{ArrowUp}{Shift>}{ArrowUp}{/Shift}");
  expect(log.value).toBe(11);
  expect(log.steps).toEqual([860, 564, 0, 1]);
});

test("an arrow steps on from the number that was just typed", async () => {
  const log = createLog(860);
  show(<Owner log={log}>{(field) => <NumberField label="W" {...field} />}</Owner>);
  await userEvent.click(named("W"));
  await userEvent.keyboard("200{ArrowUp}");
  expect([log.value, log.steps]).toEqual([201, [860]]);
});

test("where the selected things differ, the first one's value can be given to all", async () => {
  const given: unknown[] = [];
  const field = { mixed: true, onChange: (value: unknown) => void given.push(value) };
  const ends = [
    { value: "a", label: "Round" },
    { value: "b", label: "Square" },
  ];
  show(
    <>
      <NumberField label="Size" value={24} {...field} />
      <Slider label="Bend" min={0} max={100} value={30} {...field} />
      <ColourField label="Line" value="#112233" {...field} />
      <Select label="Ends" value="a" options={ends} {...field} />
    </>,
  );
  await userEvent.click(named("Size"));
  await userEvent.tab();
  expect(given).toEqual([]);
  await userEvent.click(named("Size"));
  await userEvent.keyboard("24{Enter}");
  named("Bend").focus();
  await userEvent.keyboard("30{Enter}");
  await userEvent.fill(named("Line hex"), "112233");
  await userEvent.keyboard("{Enter}");
  await userEvent.selectOptions(named("Ends"), "a");
  expect(given).toEqual([24, 30, "#112233", "a"]);
});

test("a long value of a list ends in dots before the arrow", () => {
  const value = "A page with a name that is far too long";
  const place = show(
    <div style={{ width: 120 }}>
      <Select label="Page" value="a" options={[{ value: "a", label: value }]} onChange={() => {}} />
    </div>,
  );
  const shown = place.querySelector<HTMLElement>("select span")!;
  expect(shown.scrollWidth).toBeGreaterThan(shown.clientWidth);
  expect(shown.getBoundingClientRect().right).toBeLessThan(named("Page").getBoundingClientRect().right - 10);
});

test("Escape ends a search, and only then the dialog around it", async () => {
  const log = createLog("moth");
  const closed: string[] = [];
  show(
    <Modal title="Photos" onClose={() => closed.push(log.value)}>
      <Owner log={log}>
        {({ value, onChange }) => <TextField type="search" label="Search" {...{ value, onChange }} />}
      </Owner>
    </Modal>,
  );
  await userEvent.click(named("Search"));
  await userEvent.keyboard("{Escape}");
  expect([log.value, closed]).toEqual(["", []]);
  await userEvent.keyboard("{Escape}");
  expect(closed).toEqual([""]);
});

test("a click replaces a number also where Tab has been before, and the next click sets the caret", async () => {
  const log = createLog(270);
  show(<Owner log={log}>{(field) => <NumberField label="Y" {...field} />}</Owner>);
  const input = named<HTMLInputElement>("Y");
  input.focus();
  await userEvent.click(input);
  await userEvent.keyboard("2440{Enter}");
  expect(log.value).toBe(2440);
  input.blur();
  await userEvent.click(input);
  await userEvent.click(input);
  expect(input.selectionStart).toBe(input.selectionEnd);
});

test("a slider's number is typed over, by a click on it or straight from its line", async () => {
  const log = createLog(0.2);
  const percent = (value: number) => `${Math.round(value * 100)}%`;
  const place = show(
    <Owner log={log}>
      {(field) => <Slider label="Opacity" min={0} max={1} step={0.01} format={percent} {...field} />}
    </Owner>,
  );
  const heard: string[] = [];
  const listen = ({ key, target }: KeyboardEvent) => target === named("Opacity") && heard.push(key);
  window.addEventListener("keydown", listen);
  onTestFinished(() => window.removeEventListener("keydown", listen));
  await userEvent.click(place.querySelector("output")!);
  await userEvent.keyboard("45{Enter}");
  expect([log.value, log.steps, log.ends]).toEqual([0.45, [0.2], 1]);
  // Who came by the mouse goes on in the app, whose keys may be digits.
  expect(document.activeElement).toBe(document.body);
  named("Opacity").focus();
  await userEvent.keyboard("80{Enter}");
  await userEvent.keyboard("10{Escape}");
  expect([log.value, place.querySelector("output")!.textContent]).toEqual([0.8, "80%"]);
  expect(heard).toEqual([]);
});

test("a slider starts its one step with the first change, and goes home by double-click", async () => {
  const log = createLog(-40);
  show(
    <Owner log={log}>{(field) => <Slider label="Bend" min={-100} max={100} centre={0} {...field} />}</Owner>,
  );
  const input = named<HTMLInputElement>("Bend");
  expect(input.style.cssText).toContain("--fill-from: 30%; --fill-to: 50%");
  const { left, top, width } = input.getBoundingClientRect();
  await hand.press({ x: left + width * 0.3, y: top + 12 });
  await hand.dragBy(60, 0);
  await hand.release();
  expect(log.value).toBeGreaterThan(-20);
  expect([log.steps.length, log.ends]).toEqual([1, 1]);
  const dragged = log.value;
  await hand.press();
  await hand.dragBy(50, 0);
  await userEvent.keyboard("{Escape}");
  await hand.dragBy(20, 0);
  await hand.release();
  expect(log.value).toBe(dragged);
  await hand.doubleClick(input);
  expect(log.value).toBe(0);
});

test.each([
  ["ABC", "#ABC"],
  ["#fa3", "#fa3"],
  ["rgb(239, 169, 143)", "#efa98f"],
  ["#12345", "none"],
])("a colour field takes %j as %j", async (text, colour) => {
  const log = createLog("none");
  show(<Owner log={log}>{(field) => <ColourField label="Fill" allowNone {...field} />}</Owner>);
  const input = named<HTMLInputElement>("Fill hex");
  expect(input.value).toBe("None");
  await userEvent.fill(input, text);
  await userEvent.keyboard("{Enter}");
  expect(log.value).toBe(colour);
  if (colour !== "none") await userEvent.click(document.querySelector("[title='No colour']")!);
  expect(log.value).toBe("none");
  await userEvent.click(document.querySelector("[title='No colour']")!);
  expect(log.value).toBe("#eaa6c4");
});
