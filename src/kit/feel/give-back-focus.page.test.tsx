import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { Button, CheckBox, Overlays, Popover, Select, Slider, TextField } from "../index.ts";

const steps: string[] = [];

function Panel() {
  const [value, setValue] = useState(20);
  const [family, setFamily] = useState("a");
  return (
    <>
      <Overlays />
      <Button>Go</Button>
      <CheckBox label="On" checked={false} onChange={() => undefined} />
      <TextField label="Name" value="" onChange={() => undefined} />
      <Slider
        label="Size"
        min={0}
        max={100}
        value={value}
        onChange={setValue}
        onStart={() => steps.push("start")}
        onEnd={() => steps.push("end")}
      />
      <Select
        label="Family"
        value={family}
        onChange={setFamily}
        options={["a", "b"].map((name) => ({ value: name, label: name }))}
      />
      <Popover label="More">{() => <Button>Inner</Button>}</Popover>
    </>
  );
}

const focused = () =>
  document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent;
const onWork = () => document.activeElement === document.body;

test("what was clicked gives the focus back, at the release alone; text fields and the Tab key keep it", async () => {
  const place = show(<Panel />);
  await hand.click(named("Go"));
  expect(onWork()).toBe(true);
  await hand.click(place.querySelector(".vm3-check, label")!);
  expect(onWork()).toBe(true);

  await hand.press(named("Size"));
  await hand.dragBy(20, 0);
  expect(focused()).toBe("Size");
  await hand.dragBy(20, 60);
  await hand.release();
  expect([onWork(), steps]).toEqual([true, ["start", "end"]]);

  await hand.click(named("More"));
  await userEvent.keyboard("{Escape}");
  expect(onWork()).toBe(true);

  await hand.click(named("Name"));
  expect(focused()).toBe("Name");
  await userEvent.tab();
  await userEvent.keyboard("{ArrowRight}");
  expect(focused()).toBe("Size");
  await userEvent.tab();
  expect(focused()).toBe("Family");
});

test("a list that was opened by a click has the keys until something is chosen", async () => {
  show(<Panel />);
  const list = named<HTMLSelectElement>("Family");
  await hand.click(list);
  await expect.poll(() => list.matches(":open")).toBe(true);
  await hand.click(list.options[1]);
  await expect.poll(() => [list.value, onWork()]).toEqual(["b", true]);
});
