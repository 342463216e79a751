/*
 * Draws the bar along the top of the window: home, a tab for each open app and then each open
 * design, and the buttons that open shell dialogs. Everything shown is read from the shell's
 * state, and clicks go back through the functions that change tabs or dialogs, so the bar keeps no
 * state of its own. Bare areas of the header also move the window on a press and maximize it on a
 * double click. Apps and designs share one tab component, which scrolls itself into view when it
 * comes to the front.
 */
import { type CSSProperties, type ReactNode, useEffect, useRef } from "react";
import { keysText } from "../../base/platform.ts";
import { desktop, isDesktopHost } from "../../bridge/desktop.ts";
import { dragWindow } from "../../bridge/window-frame.ts";
import { WindowButtons } from "../../commands/window/window-buttons.tsx";
import { Beta, Icon, IconButton } from "../../kit/index.ts";
import { CrabIcon } from "../../kit/mascots/crab.tsx";
import { AccountButton } from "../account/account-button.tsx";
import { appByID, offeredApps } from "../apps.ts";
import { openShellDialog, useShell } from "../shell.ts";
import { openApp } from "../tabs/app-tabs.ts";
import { closeApp, closeDesignTab } from "../tabs/close.ts";
import { shownTitle } from "../tabs/design-tab.ts";
import { activate, liveDesign } from "../tabs/tabs.ts";
import { UpdatePill } from "../updates/update-pill.tsx";
import "./title-bar.css";

export function TitleBar() {
  const atHome = useShell(({ active }) => active === "home");
  const tabs = useShell((state) => state.tabs);
  // Apps and designs lie in one row, so both count towards the CSS variable `--tabs`: two apps and
  // three designs make 5.
  const count = useShell((state) => state.apps.length + state.tabs.length);
  // There the key makes a new film or scene.
  const inOtherApp = useShell(({ apps, active }) => apps.some(({ id }) => id === active));
  // The settings button shows as active only while its own dialog is open, not with another one.
  const settingsOpen = useShell(({ dialog }) => dialog?.id === "settings");
  return (
    <header
      className="vd-title-bar"
      onPointerDown={(event) => isBare(event.target) && dragWindow(event.nativeEvent)}
      onDoubleClick={(event) => isBare(event.target) && desktop().frame?.toggleMaximize()}
    >
      <WindowButtons />
      <button
        type="button"
        className="vm3-icon-button vd-home"
        title="Home"
        aria-label="Home"
        aria-pressed={atHome}
        onClick={() => activate("home")}
      >
        <CrabIcon />
      </button>
      <nav aria-label="Open designs">
        <div
          role="tablist"
          style={{ "--tabs": count } as CSSProperties}
          onWheel={(event) => event.currentTarget.scrollBy(event.deltaY, 0)}
        >
          <AppTabs />
          {tabs.map(({ id, title, filePath, dirty }) => (
            <Tab
              key={id}
              id={id}
              name={shownTitle(title)}
              hint={filePath ?? shownTitle(title)}
              dirty={dirty}
              closing={`Close ${shownTitle(title)}`}
              onClose={() => void closeDesignTab(id)}
            />
          ))}
        </div>
      </nav>
      <IconButton
        icon="plus"
        size={14}
        label="New design"
        keys={inOtherApp ? undefined : keysText("⌘N")}
        onClick={() => openShellDialog("new")}
      />
      <span className="vm3-grow" />
      <UpdatePill />
      <CopiesMark />
      <HandOver />
      <IconButton
        icon="gear"
        label="Settings"
        keys={keysText("⌘,")}
        active={settingsOpen}
        onClick={() => openShellDialog("settings")}
      />
      <AccountButton />
    </header>
  );
}

/** Brings the open design to the apps that make something of designs. */
function HandOver() {
  // Only design tabs are searched, so this is undefined at home or while an app is in front, and
  // no button is drawn then.
  const design = useShell(({ active, tabs }) => tabs.find(({ id }) => id === active)?.id);
  if (!design || !isDesktopHost()) return null;
  return offeredApps().map(
    ({ id, takesDesigns, picture: Picture }) =>
      takesDesigns && (
        <button
          key={id}
          type="button"
          className="vd-hand-over"
          title={takesDesigns.hint}
          onClick={async () => {
            // Taken before the wait below, so a switch to another tab while the app opens doesn't
            // change which design is handed over.
            const { doc, title } = liveDesign(design);
            // The handle exists only once the app is open. An app whose handle has no `takeDesign`
            // is still brought up, but receives nothing.
            const app = await openApp(id);
            await app.takeDesign?.({ doc, title: shownTitle(title) });
          }}
        >
          <Picture size={20} />
          {takesDesigns.label}
        </button>
      ),
  );
}

/** Stays until safety copies lie where they should again. */
function CopiesMark() {
  const copies = useShell((state) => state.copies);
  if (copies === "usual") return null;
  // Here `copies` is no longer "usual". "nowhere" means that no copy is being written; any other
  // value is told as copies being kept on another disk.
  const title =
    copies === "nowhere"
      ? "Vemble can't write safety copies now. Save your work to be safe."
      : "The usual disk takes no safety copies now. They are kept on another one meanwhile.";
  return (
    <button
      type="button"
      className="vd-copies-mark"
      title={title}
      onClick={() => openShellDialog("settings", "scratch")}
    >
      <Icon name="save" size={15} />
      {copies === "nowhere" ? "No safety copies" : "Copies elsewhere"}
    </button>
  );
}

/** The window is moved by what is neither a button nor a tab. */
const isBare = (target: EventTarget): boolean => target instanceof Element && !target.closest("button");

function AppTabs() {
  const apps = useShell((state) => state.apps);
  return apps.map(({ id, title, dirty }) => {
    // An app's tab reads its current title, while the hint and the cross use the app's fixed name.
    // The id has to be one that `appByID` knows, or taking the fields apart throws.
    const { name, beta, picture: Picture } = appByID(id)!;
    return (
      <Tab
        key={id}
        id={id}
        name={title}
        hint={name}
        dirty={dirty}
        closing={`Close ${name}`}
        onClose={() => void closeApp(id)}
        before={<Picture size={18} />}
        after={beta && <Beta />}
      />
    );
  });
}

interface TabProps {
  readonly id: string;
  readonly name: string;
  /** Where the pointer rests on it */
  readonly hint: string;
  readonly dirty: boolean;
  /** The name of its cross */
  readonly closing: string;
  /**
   * Runs for the cross and for a middle click alike, so whatever closing needs, such as a question
   * about unsaved work, belongs in here.
   */
  readonly onClose: () => void;
  readonly before?: ReactNode;
  readonly after?: ReactNode;
}

function Tab({ id, name, hint, dirty, closing, onClose, before, after }: TabProps) {
  const active = useShell((state) => state.active === id);
  const element = useRef<HTMLDivElement>(null);
  // Depends on `active` alone: a new title or a changed dirty mark doesn't scroll the row back
  // while the user is looking at other tabs.
  useEffect(() => {
    if (!active) return;
    // The design itself shows first.
    const idle = requestIdleCallback(() => element.current?.scrollIntoView({ inline: "nearest" }));
    // When the user moves on before the browser is idle, the scroll that is still waiting is
    // dropped, so a quick run through several tabs ends at the last one.
    return () => cancelIdleCallback(idle);
  }, [active]);
  return (
    <div
      ref={element}
      className={`vd-tab ${dirty ? "dirty" : ""}`}
      title={hint}
      onAuxClick={(event) => {
        // Button 1 is the middle one. The right button raises the same event and must not close
        // the tab.
        if (event.button !== 1) return;
        event.preventDefault();
        onClose();
      }}
    >
      {before}
      <button type="button" role="tab" aria-selected={active} onClick={() => activate(id)}>
        {name}
      </button>
      {after}
      <button type="button" className="vm3-icon-button small" aria-label={closing} onClick={onClose}>
        <i />
        <Icon name="close" size={12} />
      </button>
    </div>
  );
}
