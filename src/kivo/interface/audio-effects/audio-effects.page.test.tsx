/*
 * Works the sound effects panel by its buttons and knobs in a drawn page, and checks the EQ curve
 * by plain calls. `Owner` plays the part of the editor: it gives each change back to the panel, so
 * a press builds on what the last one left, and copies it to `fx` for the expectations. `fx` is
 * set by a change and not by the first drawing, so a test has to press or turn something before it
 * reads it.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { hand } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import { type AudioFx, createAudioFx } from "../../model/records/audio-effects.ts";
import { AudioEffects } from "./audio-effects.tsx";
import { eqResponse, placeOfFrequency } from "./eq-response.ts";

let fx: AudioFx;

function Owner({ first }: { readonly first: Partial<AudioFx> }) {
  const [shown, setShown] = useState(first);
  const set = (next: AudioFx) => {
    fx = next;
    setShown(next);
  };
  return <AudioEffects fx={shown} onChange={set} gesture={{}} />;
}

const usual = createAudioFx();
/** React draws before the next one. */
const press = async (name: string) => named(name).click();

test("presets set the whole voice, or only what they name", async () => {
  show(<Owner first={{ reverb: { ...usual.reverb, on: true, mix: 0.9 } }} />);
  await press("Podcast");
  expect(fx.reverb).toEqual(usual.reverb);
  expect(fx.comp).toEqual({
    ...usual.comp,
    on: true,
    threshold: -22,
    ratio: 4,
    attack: 5,
    release: 120,
    makeup: 5,
  });
  const on = Object.entries(fx).flatMap(([group, settings]) => (settings.on ? group : []));
  expect(on.toSorted()).toEqual(["comp", "deess", "eq", "gate"]);

  // Voice names no `lp`, so the 3400 of Phone outlives it, while `hp` goes from 400 to 80.
  await press("Phone");
  await press("Voice");
  expect(fx.eq).toMatchObject({ on: true, hp: 80, lp: 3400 });
  await press("Flat");
  expect(fx.eq).toMatchObject({ on: false, hp: 0, lp: 0, midG: 0, midF: 3000 });
  await press("Clear every effect");
  expect(fx).toEqual(usual);
});

test("some knobs switch their effect on, and the highest cut is none", async () => {
  // Settings without a width group, which the panel has to fill in with the first change.
  const { width: _, ...older } = usual;
  show(<Owner first={{ ...older, eq: { ...usual.eq, lp: 9000 } }} />);
  const turn = async (name: string, up: number) => {
    const knob = named(name);
    knob.scrollIntoView({ block: "center" });
    await hand.press(knob);
    await hand.dragBy(0, -up);
    await hand.release();
  };
  await turn("Low Hz", 20);
  expect(fx.eq).toMatchObject({ on: false, lowF: expect.toSatisfy((value) => value > 120) });
  expect(fx.width).toEqual(usual.width);
  // Far enough for the knob's end, where 0 is stored and the highest number is shown.
  await turn("High cut", 200);
  expect(fx.eq).toMatchObject({ on: true, lp: 0 });
  expect(named("High cut").getAttribute("aria-valuenow")).toBe("20000");
});

test("the response is that of the filters, and flat while the EQ is off", () => {
  // Takes the point of the curve nearest to the frequency; 239 is its last index.
  const at = (eq: Partial<AudioFx["eq"]>, frequency: number) =>
    eqResponse({ ...usual.eq, on: true, ...eq })[Math.round(placeOfFrequency(frequency) * 239)]!;
  expect(at({ midF: 1000, midG: 9 }, 1000)).toBeCloseTo(9, 1);
  expect(at({ on: false, midF: 1000, midG: 9 }, 1000)).toBeCloseTo(0, 1);
  expect(at({ hp: 400 }, 100)).toBeLessThan(-20);
  expect(at({ hum: 60 }, 120)).toBeLessThan(-3);
});
