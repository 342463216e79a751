import type { SceneDocument } from "../../model/records/index.ts";

/** Lists whose records are sent one by one; the picture needs no others. */
const lists = [
  "objects",
  "materials",
  "models",
  "effects",
  "sigils",
  "lights",
  "cameras",
  "paths",
  "importedAssets",
] as const;
const whole = ["environment", "animation"] as const;

type ListName = (typeof lists)[number];
interface Item {
  readonly id: string;
}

/**
 * What changed between two states of a scene: a whole one takes too long to copy. Whoever gets the news keeps all
 * other records as they are, so that drawing knows them again.
 */
export interface SceneNews {
  readonly fields: Partial<SceneDocument>;
  readonly lists: Partial<
    Record<ListName, { readonly ids: readonly string[]; readonly changed: readonly Item[] }>
  >;
}

export function newsOf(scene: SceneDocument, before: SceneDocument | null): SceneNews {
  const fields: Partial<Record<keyof SceneDocument, unknown>> = before ? {} : emptyLists(scene);
  for (const name of whole) if (scene[name] !== before?.[name]) fields[name] = scene[name];
  const changes: { -readonly [Name in ListName]?: SceneNews["lists"][Name] } = {};
  for (const name of lists) {
    const [items, old]: (readonly Item[])[] = [scene[name], before?.[name] ?? []];
    if (items === old) continue;
    const known = new Set(old);
    changes[name] = { ids: items!.map(({ id }) => id), changed: items!.filter((item) => !known.has(item)) };
  }
  return { fields: fields as Partial<SceneDocument>, lists: changes };
}

/** Records that are sent at once */
const together = 8;

/** The same news in parts, to be told one after another: until the last one, lists lack what is still to come. */
export function shareOut(news: SceneNews): readonly SceneNews[] {
  const changes = Object.entries(news.lists);
  if (changes.every(([, { changed }]) => changed.length <= together)) return [news];
  const parts: SceneNews[] = [{ fields: news.fields, lists: {} }];
  for (const [name, { ids, changed }] of changes) {
    const late = new Set(changed.map(({ id }) => id));
    for (let at = 0; at === 0 || at < changed.length; at += together) {
      const sent = changed.slice(at, at + together);
      for (const { id } of sent) late.delete(id);
      parts.push({
        fields: {},
        lists: { [name]: { ids: ids.filter((id) => !late.has(id)), changed: sent } },
      });
    }
  }
  return parts;
}

/** A scene without anything in its lists, for who has none yet */
const emptyLists = (scene: SceneDocument) => ({
  ...scene,
  notes: [],
  storyboard: [],
  extensions: {},
  ...Object.fromEntries(lists.map((name) => [name, []])),
});

export function withNews(before: SceneDocument | null, { fields, lists: changes }: SceneNews): SceneDocument {
  const scene = { ...before, ...fields } as SceneDocument;
  const next: Partial<Record<ListName, readonly Item[]>> = {};
  for (const [name, change] of Object.entries(changes) as [
    ListName,
    NonNullable<SceneNews["lists"][ListName]>,
  ][]) {
    const byID = new Map([...scene[name], ...change.changed].map((item) => [item.id, item as Item]));
    next[name] = change.ids.map((id) => byID.get(id)!);
  }
  return { ...scene, ...next } as SceneDocument;
}
