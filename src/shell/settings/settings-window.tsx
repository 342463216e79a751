/*
 * Draws the settings dialog from one table of sections, each pairing a navigation entry with the
 * page it shows. The window holds the chosen section and the storage figures, and hands the
 * figures to whichever page is in front. Because they live here and not in the pages, switching
 * sections neither loses them nor asks for them again.
 */
import { type ComponentType, useState } from "react";
import { isMac, keysText } from "../../base/platform.ts";
import { openKeysInFront } from "../../commands/keys/keyboard.ts";
import { Button, type DialogSection, notify, SectionsModal, useSlice } from "../../kit/index.ts";
import { CanvasPreferences } from "../../panels/canvas-preferences/canvas-preferences.tsx";
import { hasService } from "../../service/api/request.ts";
import { closeShellDialog, type ShellDialogProps } from "../shell.ts";
import { updates } from "../updates/follow-updates.ts";
import { Updates } from "../updates/updates-card.tsx";
import { Account } from "./account.tsx";
import { Appearance, General, Performance } from "./choices.tsx";
import { ScratchDisk, Storage } from "./storage.tsx";
import { type StorageFigures, useStorageFigures } from "./storage-report.ts";
import "./settings-window.css";

interface Section extends DialogSection<string> {
  readonly Page: ComponentType<StorageFigures>;
}

/**
 * Built once when the module loads, so the account entry is settled then. The two pages declared
 * further down can be named here because function declarations are hoisted; as const arrows they
 * would throw at load.
 */
const sections: readonly Section[] = [
  { id: "general", label: "General", icon: "adjust", Page: General },
  { id: "appearance", label: "Appearance", icon: "palette", Page: Appearance },
  { id: "canvas", label: "Canvas & input", icon: "hand", Page: CanvasAndInput },
  { id: "performance", label: "Performance", icon: "sparkle", Page: Performance },
  { id: "scratch", label: "Scratch disk", icon: "folder", Page: ScratchDisk },
  { id: "storage", label: "Storage", icon: "save", Page: Storage },
  { id: "updates", label: "Updates", icon: "download", Page: Updates },
  { id: "shortcuts", label: "Shortcuts", icon: "command", Page: Shortcuts },
  ...(hasService() ? ([{ id: "account", label: "Account", icon: "star", Page: Account }] as const) : []),
];

/** Opens at the section that `detail` names. */
export function SettingsWindow({ detail, onClose }: ShellDialogProps) {
  // `detail` counts only at the first render; later the choice belongs to this state.
  const [shown, show] = useState(String(detail ?? "general"));
  const figures = useStorageFigures();
  // Picks a boolean, so a change from "downloading" to "ready" doesn't redraw the window. A
  // missing state becomes "" and shows no dot.
  const hasUpdate = useSlice(updates, ({ state }) =>
    ["available", "downloading", "ready"].includes(state?.status ?? ""),
  );
  // An unknown id, such as "account" when there is no service, falls back to General, and the list
  // then marks General too.
  const { id, Page } = sections.find((section) => section.id === shown) ?? sections[0];
  return (
    <SectionsModal
      title="Settings"
      className="vd-settings"
      sections={sections.map((section) =>
        section.id === "updates" && hasUpdate ? { ...section, badge: <i className="vd-dot" /> } : section,
      )}
      shown={id}
      onShow={show}
      onClose={onClose}
    >
      <Page {...figures} />
    </SectionsModal>
  );
}

function Shortcuts() {
  const open = () => {
    // Settings gives way only when the shortcuts could be opened; otherwise it stays and says what
    // is needed first.
    if (openKeysInFront()) closeShellDialog();
    else notify("Open a design first — shortcuts live in Edit › Keyboard shortcuts.");
  };
  return (
    <>
      <p>Choose Vemble, Illustrator or Photoshop shortcuts, or change any one of them.</p>
      <footer>
        <Button kind="primary" icon="command" onClick={open}>
          Open keyboard shortcuts…
        </Button>
      </footer>
      <small>Also in Edit › Keyboard shortcuts ({keysText("⌥⇧⌘K")}) while a design is open.</small>
    </>
  );
}

function CanvasAndInput() {
  return (
    <>
      <p>How your mouse, trackpad and keyboard move around the canvas — and how things snap and measure.</p>
      <CanvasPreferences mac={isMac} />
    </>
  );
}
