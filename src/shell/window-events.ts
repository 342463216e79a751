import { isTextField } from "../base/text-field.ts";
import { desktop, isDesktopHost } from "../bridge/desktop.ts";
import { pressedChord } from "../commands/keys/chord.ts";
import { finishTyping, isModalOpen, notify } from "../kit/index.ts";
import { openShellDialog, shell } from "./shell.ts";
import { openDropped, openFromDialog } from "./tabs/open.ts";
import { activateNext } from "./tabs/tabs.ts";

/** What the window itself hears: its keys, files dropped beside the design, and the name in its frame. */
export function installWindowEvents(): void {
  window.addEventListener("keydown", pressed);
  window.addEventListener("dragover", dragged);
  window.addEventListener("dragleave", (event) => event.relatedTarget ?? shell.patch({ dropping: false }));
  // Whoever takes the files keeps the event to itself: the veil has to go before that.
  window.addEventListener("drop", () => shell.patch({ dropping: false }), { capture: true });
  window.addEventListener("drop", dropped);
  nameWindow();
  keepTyped();
}

/** The tab that is left is still there now: a moment later its fields are gone, with what was typed. */
function keepTyped(): void {
  let { active } = shell.get();
  shell.subscribe(() => {
    const left = active;
    ({ active } = shell.get());
    if (active !== left) finishTyping();
  });
}

function pressed(event: KeyboardEvent): void {
  if (isModalOpen()) return;
  const command = event.ctrlKey || event.metaKey;
  if (event.ctrlKey && event.key === "Tab") activateNext(event.shiftKey ? -1 : 1);
  else if (/^(?:Mod|Ctrl)\+,$/.test(pressedChord(event) ?? "")) openShellDialog("settings");
  else if (command && !isDesktopHost() && !isTextField(event.target) && shell.get().active === "home") {
    // In a plain browser no menu takes the keys.
    if (event.key === "n") openShellDialog("new");
    else if (event.key === "o") void openFromDialog();
    else if (event.key === "k") openShellDialog("palette");
    else return;
  } else return;
  event.preventDefault();
}

/** The workspace, open dialogs and apps take files themselves. */
const takesFiles = (event: DragEvent): boolean =>
  event.defaultPrevented ||
  (event.target instanceof Element &&
    event.target.closest(".vemble-editor, .vm3-modal-backdrop, input, textarea") !== null);

function dragged(event: DragEvent): void {
  if (!event.dataTransfer?.types.includes("Files")) return;
  const dropping = !takesFiles(event);
  if (dropping) event.preventDefault();
  shell.patch({ dropping });
}

function dropped(event: DragEvent): void {
  const files = [...(event.dataTransfer?.files ?? [])];
  if (!files.length || takesFiles(event)) return;
  event.preventDefault();
  const entries = [...event.dataTransfer!.items].map((item) => item.webkitGetAsEntry());
  const folder = entries.find((entry) => entry?.isDirectory);
  if (folder) notify(`“${folder.name}” is a folder. The Darkroom takes in all photos of one.`, "error");
  void openDropped(files.filter((_, place) => !entries[place]?.isDirectory));
}

function nameWindow(): void {
  let told = "";
  const tell = () => {
    const { apps, tabs, active } = shell.get();
    const app = apps.find(({ id }) => id === active);
    const tab = tabs.find(({ id }) => id === active);
    const { title = "", dirty = false } = app ?? tab ?? {};
    const filePath = tab?.filePath ?? null;
    const now = JSON.stringify([title, filePath, dirty]);
    if (now === told) return;
    told = now;
    desktop().setTitle(title, filePath);
    desktop().setEdited(dirty);
  };
  tell();
  shell.subscribe(tell);
}
