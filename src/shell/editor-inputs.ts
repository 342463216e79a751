import { desktop } from "../bridge/desktop.ts";
import { markEngine3 } from "../design/document.ts";
import { untilWritten } from "../formats/export/making-files.ts";
import { notify } from "../kit/index.ts";
import { saveVembleTemplate } from "../store/local-store.ts";
import type { EditorCallbacks, EditorHost } from "../workspace/editor-host.ts";
import { appCommands } from "./app-commands.ts";
import { offerMenus } from "./menus.ts";
import { openShellDialog, platformOf, shell } from "./shell.ts";
import { closeDesignTab } from "./tabs/close.ts";
import type { DesignTab } from "./tabs/design-tab.ts";
import { openFromDialog, openPath } from "./tabs/open.ts";
import { clearRecent } from "./tabs/recent.ts";
import { keepCopy } from "./tabs/safety-copies.ts";
import { saveDesignTab } from "./tabs/save.ts";
import { findTab, liveDesign, openDesignTab, setLive } from "./tabs/tabs.ts";
import { thumbnailOf } from "./thumbnails.ts";
import { keepVersion } from "./versions.ts";

const templateSide = 360;

/** What the workspace of a tab gets. The calls know their tab, so a late one never reaches another. */
export function editorInputs(tab: DesignTab): EditorCallbacks {
  const { id, title, filePath } = tab;
  const projectID = filePath ?? id;
  return {
    initial: liveDesign(id).doc,
    title,
    projectID,
    status: statusOf(tab),
    notify: (text, topic) => notify(text, undefined, topic),
    newest: () => findTab(id) && liveDesign(id),
    onChange(doc, title) {
      keepCopy(id, setLive(id, { doc, title }));
    },
    onSaveNow: () => void saveDesignTab(id),
    onSaveFile: (saveAs) => void saveDesignTab(id, saveAs),
    async onSaveVersion(doc, name, auto) {
      const { title } = liveDesign(id);
      await keepVersion(projectID, { doc, title }, name, auto);
      if (!auto) notify(`Version “${name}” saved`);
    },
    async onSaveTemplate(doc, name, note, series) {
      const thumbnailDataURL = await thumbnailOf(doc, templateSide);
      await saveVembleTemplate({ name, note, series, document: markEngine3(doc), thumbnailDataURL });
    },
    onOpenDesign: (doc, title) => void openDesignTab({ doc, title }),
    desktop: editorHost(tab),
  };
}

function statusOf({ dirty, filePath }: DesignTab): string {
  if (dirty) return filePath ? "Edited" : "Not saved yet";
  return filePath ? "Saved" : "New design";
}

function editorHost({ id, session }: DesignTab): EditorHost {
  const { saveFiles } = desktop();
  return {
    get platform() {
      return platformOf(shell.get());
    },
    get appVersion() {
      return shell.get().info?.version;
    },
    session,
    get appCommands() {
      return appCommands();
    },
    onMenus: (menus) => offerMenus(id, menus),
    openSettings: (section) => openShellDialog("settings", section),
    importDesign: () => void openFromDialog("import"),
    newDesign: () => openShellDialog("new"),
    openDesign: () => void openFromDialog(),
    openDarkroom: (place) => openShellDialog("darkroom", place),
    get recentFiles() {
      return shell.get().recent.map(({ path }) => path);
    },
    openFile: (path) => void openPath(path),
    clearRecent: () => void clearRecent(),
    closeDesign: () => void closeDesignTab(id),
    saveCopy: async ({ name, bytes, ext }) => {
      const copy = { suggestedName: name, data: bytes, extension: ext };
      return (await untilWritten(desktop().exportFile(copy))) !== null;
    },
    ...(saveFiles && { saveFiles }),
  };
}
