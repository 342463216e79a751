/*
 * Checks that news applied to an older copy give the sender's scene, whether told whole or in
 * parts. structuredClone stands in for the message between threads, so records that weren't sent
 * can only be the same objects if the receiver kept its own.
 */
import { expect, test } from "vitest";
import { updateSceneObject } from "../../model/operations/items.ts";
import { newScene, newSceneObject, type SceneDocument } from "../../model/records/index.ts";
import { newsOf, shareOut, withNews } from "./scene-news.ts";

test("who hears the news has the same scene, and keeps the records that stayed", () => {
  const [chair, table, mug] = ["Chair", "Table", "Mug"].map((name) => newSceneObject(name, "x", "prop"));
  const first = { ...newScene(), objects: [chair!, table!] };
  const copy = withNews(null, structuredClone(newsOf(first, null)));
  expect(copy).toEqual(first);

  const moved = { ...updateSceneObject(first, table!.id, { note: "new" }), title: "ignored" };
  const next = { ...moved, objects: [mug!, ...moved.objects.toReversed()] };
  const news = newsOf(next, first);
  // Only the mug, which is new, and the edited table are sent. The chair merely changed its place,
  // which the ids tell.
  expect(news.lists.objects!.changed).toHaveLength(2);
  // The title isn't among the fields that are compared, so its change isn't told.
  expect(news.fields).toEqual({});
  const heard = withNews(copy, structuredClone(news));
  expect(heard.objects).toEqual(next.objects);
  expect(heard.objects[2]).toBe(copy.objects[0]);
  expect(heard.lights).toBe(copy.lights);
});

test("many records are told in parts", () => {
  const objects = Array.from({ length: 30 }, (_, place) => newSceneObject(`Crate ${place}`, "x", "prop"));
  const first = { ...newScene(), objects };
  const next = { ...first, objects: objects.toReversed().map((object) => ({ ...object, note: "new" })) };
  let copy: SceneDocument | null = null;
  for (const [scene, before] of [
    [first, null],
    [next, first],
  ] as const) {
    const parts = shareOut(newsOf(scene, before));
    // The second round changes only the objects: 30 records go as 8, 8, 8 and 6, after one part
    // for the fields, which makes five.
    expect(parts.length).toBeGreaterThan(3);
    for (const part of parts) copy = withNews(copy, structuredClone(part));
    expect(copy).toEqual(scene);
  }
});
