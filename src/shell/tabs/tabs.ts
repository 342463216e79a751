import { unfinishedWork } from "../../base/unfinished-work.ts";
import { type PersonaID, personaIDs } from "../../canvas/editor/personas.ts";
import { newSession } from "../../canvas/editor/session.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { Design, Selection } from "../../design/records/index.ts";
import { isSameWork } from "../../design/same-work.ts";
import type { ImportResult } from "../../formats/import-result.ts";
import { notify } from "../../kit/index.ts";
import { pictures } from "../../store/pictures.ts";
import { shell } from "../shell.ts";
import { forgetFile } from "./changed-outside.ts";
import type { DesignTab, TitledDesign } from "./design-tab.ts";

/** The newest document and title of every tab, as its workspace reports them */
const live = new Map<string, TitledDesign>();

/** What to save, to copy and to show again. */
export const liveDesign = (id: string): TitledDesign => live.get(id)!;

export const findTab = (id: string): DesignTab | undefined => shell.get().tabs.find((tab) => tab.id === id);

export const tabOfFile = (path: string | null): DesignTab | undefined =>
  path === null ? undefined : shell.get().tabs.find((tab) => tab.filePath === path);

export interface NewTab extends Partial<Omit<ImportResult, "persona" | "fromVemble">> {
  readonly doc: Design;
  readonly title: string;
  readonly persona?: string;
  readonly filePath?: string | null;
  /** The id of the safety copy that it came back from */
  readonly restoredFrom?: string;
  /** Opens without coming to the front */
  readonly behind?: boolean;
}

const newTabID = (): string => `t${crypto.randomUUID().replaceAll("-", "").slice(0, 16)}`;
export const isTabID = (text: string): boolean => /^t[0-9a-f]{16}$/.test(text);

/** Opens the design in a new tab and gives the tab's id. */
export function openDesignTab(design: NewTab): string {
  const { title, restoredFrom, filePath = null, warnings = [], templateID, preset, behind } = design;
  const id = restoredFrom ?? newTabID();
  const titled = { doc: normalizeDesign(design.doc), title };
  const tab: DesignTab = {
    id,
    title,
    filePath,
    dirty: restoredFrom !== undefined,
    saved: restoredFrom === undefined ? titled : null,
    session: { ...newSession(personaFor(design.persona)), sel: onlyPicture(titled.doc) },
    meta: { templateID, preset },
  };
  live.set(id, titled);
  shell.patch({ tabs: [...shell.get().tabs, tab], ...(!behind && mayLeaveTab() && { active: id }) });
  if (warnings.length) notify(warnings.join(" "));
  void import("../missing-fonts.ts").then((fonts) => fonts.tellMissingFonts(titled.doc, warnings));
  return id;
}

/** Somebody who opens a photo wants to work on it: no need to click it first. */
function onlyPicture({ artboards }: Design): Selection | undefined {
  const [{ id, layers }] = artboards;
  const isPicture = artboards.length === 1 && layers.length === 1 && layers[0].kind === "image";
  return isPicture ? { boardID: id, ids: [layers[0].id], board: false } : undefined;
}

function personaFor(wished: string | undefined): PersonaID {
  const known = (id: unknown) => personaIDs.find((persona) => persona === id);
  return known(wished) ?? known(shell.get().prefs.persona) ?? "design";
}

function changeTab(id: string, patch: Partial<DesignTab>): void {
  const { tabs } = shell.get();
  const place = tabs.findIndex((tab) => tab.id === id);
  const tab = tabs[place];
  if (!tab) return;
  const changed = (Object.keys(patch) as (keyof DesignTab)[]).some((key) => !Object.is(patch[key], tab[key]));
  if (changed) shell.patch({ tabs: tabs.with(place, { ...tab, ...patch }) });
}

/** Takes in the tab's newest state and answers whether it is dirty. The screen only hears when something shown changed. */
export function setLive(id: string, design: TitledDesign): boolean {
  const tab = findTab(id);
  if (!tab) return false;
  live.set(id, design);
  const dirty = differs(tab.saved, design);
  changeTab(id, { title: design.title, dirty });
  return dirty;
}

const differs = (saved: TitledDesign | null, { doc, title }: TitledDesign): boolean =>
  !saved || saved.title !== title || !isSameWork(saved.doc, doc);

/** The file now holds `saved`, which was `written` when saving began; a title that the file gave is taken over. */
export function markSaved(id: string, written: TitledDesign, saved: TitledDesign, filePath: string): void {
  const now = live.get(id);
  if (!now) return;
  changeTab(id, { saved, filePath });
  setLive(id, now.title === written.title ? { ...now, title: saved.title } : now);
}

/** The design goes on without a file: somebody else's work keeps it. */
export function leaveFile(id: string): void {
  changeTab(id, { saved: null, filePath: null });
  setLive(id, liveDesign(id));
}

/** Shows the tab, or leaves it waiting while a dialog in front holds work that would go with its own tab. */
export function activate(id: string): void {
  if (id === shell.get().active || mayLeaveTab()) shell.patch({ active: id });
}

function mayLeaveTab(): boolean {
  const isHeld = [...unfinishedWork].some(({ holdsTab }) => holdsTab);
  if (isHeld) notify("It waits in a tab beside this one until you are done here.");
  return !isHeld;
}

/** Home, the apps, then the designs, round and round. */
export function activateNext(step: 1 | -1): void {
  const { apps, tabs, active } = shell.get();
  const order = ["home", ...[...apps, ...tabs].map(({ id }) => id)];
  activate(order.at((order.indexOf(active) + step) % order.length)!);
}

/** Milliseconds after which the workspace of a closed tab draws nothing any more */
const unmounting = 1000;

/** Takes the tab away without asking. In its place its right neighbour shows, else its left one, else home. */
export function removeTab(id: string): void {
  const { tabs, active } = shell.get();
  const place = tabs.findIndex((tab) => tab.id === id);
  if (place < 0) return;
  const rest = tabs.toSpliced(place, 1);
  const records = [...recordsOf(tabs[place]!)];
  setTimeout(() => pictures.closed(records), unmounting);
  live.delete(id);
  forgetFile(id);
  shell.patch({ tabs: rest, active: active === id ? ((rest[place] ?? rest.at(-1))?.id ?? "home") : active });
}

/** All that names pictures of an open design */
function* recordsOf({ id, saved, session }: DesignTab): Iterable<Design> {
  yield liveDesign(id).doc;
  if (saved) yield saved.doc;
  yield* session.past;
  yield* session.future;
}

pictures.addHolder(function* () {
  for (const tab of shell.get().tabs) yield* recordsOf(tab);
});
