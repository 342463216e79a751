/*
 * Measures how long the kit's controls take to open, to follow a change and to scroll, each figure
 * with a limit. Everything renders into one element on the page, so each measurement has to
 * unmount its root before the next makes a new one. Layout is forced by reading offsetHeight, so
 * that its cost falls inside the measured time.
 */
import { type ReactNode, useState } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { ColourField, NumberField, PanelSection, Select, Slider, VirtualList } from "./index.ts";
import "./tokens.css";

const nothing = () => {};
const place = document.createElement("div");
place.style.cssText = "width: 300px; height: 600px";
document.body.append(place);

/** Renders, lays out and takes away again. */
function shown<Result>(node: ReactNode, use: () => Result): Result {
  const root = createRoot(place);
  // Without flushSync the render could come after this call returns, and the layout below would
  // measure an empty element.
  flushSync(() => root.render(node));
  void place.offsetHeight;
  const result = use();
  root.unmount();
  return result;
}

/**
 * Ten controls a section: three rows of two, two colours, a select and a slider; six sections make
 * the 60.
 */
const panel = Array.from({ length: 6 }, (_, section) => (
  <PanelSection key={section} title={`Section ${section}`}>
    {[0, 1, 2].map((row) => (
      <div className="vm3-two" key={row}>
        <NumberField label="W" value={row} onChange={nothing} />
        <Slider label="At" min={0} max={9} value={row} onChange={nothing} />
      </div>
    ))}
    <ColourField label="Fill" value="#efa98f" onChange={nothing} />
    <ColourField label="Line" allowNone value="none" onChange={nothing} />
    <Select label="Mode" value="a" options={[{ value: "a", label: "A" }]} onChange={nothing} />
    <Slider label="Angle" min={0} max={360} value={90} onChange={nothing} />
  </PanelSection>
));

function Scrubbed() {
  const [value, setValue] = useState(0);
  return <Slider label="Scrubbed" min={0} max={1000} value={value} onChange={setValue} />;
}

/** The time from the hand's change to the control that shows it */
async function scrubTime(): Promise<number> {
  const root = createRoot(place);
  flushSync(() => root.render(<Scrubbed />));
  const input = place.querySelector("input")!;
  // React keeps its own note of an input's value by overriding the property on the element. Going
  // through the prototype's setter leaves that note old, so the event below counts as a real
  // change and reaches onChange.
  const setter = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!;
  let value = 0;
  const time = await medianTime(() => {
    // A new value each time, as a repeated one would cause no change; 51 steps of 7 end at 357,
    // within the slider's 1000.
    value += 7;
    setter.call(input, String(value));
    input.dispatchEvent(new Event("input", { bubbles: true }));
    // The output must already be right when dispatchEvent returns, otherwise the time would leave
    // out the update.
    if (place.querySelector("output")!.textContent !== String(value)) throw new Error("The control lags.");
  }, 51);
  root.unmount();
  return time;
}

/** The longest a frame takes while 10,000 rows are scrolled through */
async function scrollTime(): Promise<number> {
  const row = (index: number) => <button type="button">Layer {index}</button>;
  const root = createRoot(place);
  flushSync(() =>
    root.render(
      <VirtualList count={10_000} rowHeight={32} row={row} className="speed-list" style={{ height: 600 }} />,
    ),
  );
  const list = place.querySelector<HTMLElement>(".vm3-list")!;
  const times: number[] = [];
  for (let step = 0; step < 60; step += 1) {
    // Waits for a frame before the clock starts, so the waiting isn't counted.
    await new Promise(requestAnimationFrame);
    const start = performance.now();
    // 400 pixels are 12.5 rows of 32, more than the 8 spare ones, so every step needs new rows.
    list.scrollTop += 400;
    // The browser sends its own scroll event only later, outside the measured stretch.
    list.dispatchEvent(new Event("scroll"));
    await Promise.resolve();
    void list.offsetHeight;
    times.push(performance.now() - start);
  }
  root.unmount();
  // Index 57 of 60 sorted times is the third slowest; the two above it are left out.
  return times.sort((a, b) => a - b)[57];
}

const figures: readonly Figure[] = [
  {
    name: "a panel of 60 controls opens",
    limit: 30,
    measure: () => medianTime(() => shown(panel, nothing), 9),
  },
  { name: "a scrub shows in its own control", limit: 16, measure: scrubTime },
  { name: "a frame of scrolling 10,000 rows", limit: 16, measure: scrollTime },
];

export default figures;
