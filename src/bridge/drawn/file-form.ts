import { clamp } from "../../base/maths.ts";
import type { DrawnDialog, FolderListing } from "../records.ts";
import { element } from "./element.ts";

export interface FolderReader {
  listFolder(path: string): Promise<FolderListing>;
  makeFolder(path: string): Promise<FolderListing>;
}

type FileDialog = Extract<DrawnDialog, { kind: "open" | "save" | "folder" }>;

const isAbsolute = (text: string) => /^(\/|[a-z]:[\\/]|\\\\)/i.test(text);

/** Choosing files or folders: a list to walk through, and a line that takes a name or a whole path. */
export function fileForm(
  dialog: FileDialog,
  { listFolder, makeFolder }: FolderReader,
  done: (paths: readonly string[]) => void,
): HTMLFormElement {
  const { kind, title, button, multiple, filters } = dialog;
  let place: FolderListing = { path: dialog.folder, parent: null, entries: [] };
  const chosen = new Set<string>();

  const up = element("button", { type: "button", title: "Folder above", "aria-label": "Folder above" }, "↑");
  const where = element("output", { "aria-label": "Folder" });
  const list = element("ul", {
    role: "listbox",
    tabindex: "0",
    "aria-label": "Files",
    "aria-multiselectable": String(multiple),
  });
  const name = element("input", {
    type: "text",
    autofocus: true,
    spellcheck: "false",
    autocomplete: "off",
    "aria-label": kind === "folder" ? "Folder name" : "File name",
    placeholder: kind === "save" ? "" : "Name or whole path",
  });
  name.value = dialog.name ?? "";
  // Whoever types at once gives another name, with the same ending.
  const stem = name.value.replace(/\.[^.]*$/, "").length;
  name.addEventListener("focus", () => name.setSelectionRange(0, stem), { once: true });
  const trouble = element("p", { role: "alert" });
  const filter = element("select", { "aria-label": "Kind of files" });
  filter.append(...filters.map((one, index) => element("option", { value: String(index) }, one.name)));
  filter.hidden = filters.length < 2;
  const create = element("button", { type: "button" }, "New folder");
  const cancel = element("button", { type: "button" }, "Cancel");
  const accept = element("button", { type: "submit", class: "primary" }, button);

  const slash = () => (place.path.includes("\\") ? "\\" : "/");
  const joined = (child: string) =>
    place.path.endsWith(slash()) ? place.path + child : place.path + slash() + child;
  /** More than a name: it may lead into another folder. */
  const isWay = (text: string) => isAbsolute(text) || text.includes(slash());

  async function go(path: string, read = listFolder): Promise<boolean> {
    try {
      place = await read(path);
    } catch (error) {
      trouble.textContent = error instanceof Error ? error.message : String(error);
      return false;
    }
    trouble.textContent = "";
    chosen.clear();
    draw();
    return true;
  }

  /** What was written belongs to the folder that is left, but for the name of a file to save. */
  async function enter(path: string, read = listFolder): Promise<void> {
    if ((await go(path, read)) && (kind !== "save" || isWay(name.value))) name.value = dialog.name ?? "";
  }

  function draw(): void {
    where.textContent = place.path;
    up.disabled = place.parent === null;
    const endings = filters[Number(filter.value || 0)]?.endings ?? [];
    const fits = (file: string) =>
      !endings.length || endings.some((one) => file.toLowerCase().endsWith(`.${one}`));
    const entries = place.entries.filter(
      (entry) => entry.isFolder || (kind !== "folder" && fits(entry.name)),
    );
    const rows = new Map(
      entries.map((entry, index) => {
        const row = element(
          "li",
          {
            role: "option",
            id: `entry-${index}`,
            class: entry.isFolder ? "folder" : "file",
            "aria-selected": String(chosen.has(entry.path)),
          },
          entry.name,
        );
        row.addEventListener("click", (event) => pick(entry, multiple && (event.ctrlKey || event.metaKey)));
        row.addEventListener("dblclick", () =>
          entry.isFolder ? void enter(entry.path) : finish([entry.path]),
        );
        return [entry.path, row];
      }),
    );
    list.replaceChildren(...rows.values());
    list.setAttribute("aria-activedescendant", rows.get([...chosen].at(-1) ?? "")?.id ?? "");
  }

  function pick(entry: FolderListing["entries"][number], more: boolean): void {
    if (!more) chosen.clear();
    if (chosen.has(entry.path)) chosen.delete(entry.path);
    else chosen.add(entry.path);
    const [only] = chosen.size === 1 ? place.entries.filter(({ path }) => chosen.has(path)) : [];
    if (kind !== "save") name.value = only && only.isFolder === (kind === "folder") ? only.name : "";
    else if (!entry.isFolder) name.value = entry.name;
    draw();
  }

  /** A new folder is named where it will stand. */
  function nameFolder(): void {
    const field = element("input", {
      type: "text",
      spellcheck: "false",
      "aria-label": "Name of the new folder",
    });
    const row = element("li", {}, field);
    field.value = "New folder";
    field.addEventListener("blur", () => row.remove());
    field.addEventListener("keydown", (event) => {
      event.stopPropagation();
      if (event.key !== "Enter" || event.isComposing) return;
      event.preventDefault();
      const wanted = field.value.trim();
      name.focus();
      if (wanted) void enter(joined(wanted), makeFolder);
    });
    list.prepend(row);
    field.select();
    row.scrollIntoView();
  }

  function finish(paths: readonly string[]): void {
    // Pressed twice, the second answer would be that of the next dialog.
    if (paths.length && form.isConnected) done(paths);
  }

  async function submit(): Promise<void> {
    const picked = place.entries.filter(({ path }) => chosen.has(path));
    if (kind !== "folder" && picked.length === 1 && picked[0]!.isFolder) return enter(picked[0]!.path);
    if (picked.length > 1) return finish(picked.flatMap((entry) => (entry.isFolder ? [] : entry.path)));
    const typed = name.value.trim();
    if (!typed) return finish(kind === "folder" ? [place.path] : []);
    const path = isAbsolute(typed) ? typed : joined(typed);
    // A file may be called like a folder beside it.
    const isFolder = (kind !== "save" || isWay(typed)) && (await listFolder(path).catch(() => null)) !== null;
    if (isFolder === (kind === "folder")) finish([path]);
    else if (isFolder) await enter(path);
    else trouble.textContent = `There is no folder “${typed}” here.`;
  }

  const form = element(
    "form",
    { class: "files" },
    element("h2", { id: "title" }, title),
    element("header", {}, up, where, create),
    list,
    trouble,
    element("label", {}, name, filter),
    element("footer", {}, cancel, accept),
  );
  form.addEventListener("submit", (event) => {
    event.preventDefault();
    void submit();
  });
  cancel.addEventListener("click", () => done([]));
  up.addEventListener("click", () => place.parent && void enter(place.parent));
  create.addEventListener("click", () => {
    const wanted = kind === "folder" && !chosen.size && name.value.trim();
    if (wanted) void enter(joined(wanted), makeFolder);
    else nameFolder();
  });
  name.addEventListener("input", () => {
    if (!chosen.size) return;
    chosen.clear();
    draw();
  });
  filter.addEventListener("change", draw);
  list.addEventListener("keydown", (event) => {
    if (event.key === "Enter") form.requestSubmit();
    if (event.key !== "ArrowDown" && event.key !== "ArrowUp") return;
    event.preventDefault();
    const rows = [...list.children];
    const now = rows.findIndex((row) => row.getAttribute("aria-selected") === "true");
    const next = rows[clamp(now + (event.key === "ArrowDown" ? 1 : -1), 0, rows.length - 1)];
    (next as HTMLElement | undefined)?.click();
    list.children[rows.indexOf(next)]?.scrollIntoView({ block: "nearest" });
  });
  void go(dialog.folder);
  return form;
}
