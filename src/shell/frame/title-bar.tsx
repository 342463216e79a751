import { type CSSProperties, useEffect, useRef, useState } from "react";
import { keysText } from "../../base/platform.ts";
import { desktop } from "../../bridge/desktop.ts";
import { dragWindow } from "../../bridge/window-frame.ts";
import { Icon, IconButton } from "../../kit/index.ts";
import { CrabIcon } from "../mascots/crab.tsx";
import { openShellDialog, useShell } from "../shell.ts";
import { closeDesignTab } from "../tabs/close.ts";
import { type DesignTab, shownTitle } from "../tabs/design-tab.ts";
import { activate } from "../tabs/tabs.ts";
import "./title-bar.css";

export function TitleBar() {
  const atHome = useShell(({ active }) => active === "home");
  const tabs = useShell((state) => state.tabs);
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
          style={{ "--tabs": tabs.length } as CSSProperties}
          onWheel={(event) => event.currentTarget.scrollBy(event.deltaY, 0)}
        >
          {tabs.map((tab) => (
            <Tab key={tab.id} tab={tab} />
          ))}
        </div>
      </nav>
      <IconButton
        icon="plus"
        size={14}
        label="New design"
        keys={keysText("⌘N")}
        onClick={() => openShellDialog("new")}
      />
      <span className="grow" />
      <IconButton
        icon="gear"
        size={17}
        label="Settings"
        keys={keysText("⌘,")}
        active={settingsOpen}
        onClick={() => openShellDialog("settings")}
      />
    </header>
  );
}

/** The window is moved by what is neither a button nor a tab. */
const isBare = (target: EventTarget): boolean => target instanceof Element && !target.closest("button");

function Tab({ tab: { id, title, filePath, dirty } }: { readonly tab: DesignTab }) {
  const active = useShell((state) => state.active === id);
  const name = shownTitle(title);
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (!active) return;
    // The design itself shows first.
    const idle = requestIdleCallback(() => element.current?.scrollIntoView({ inline: "nearest" }));
    return () => cancelIdleCallback(idle);
  }, [active]);
  return (
    <div
      ref={element}
      className={`vd-tab ${dirty ? "dirty" : ""}`}
      title={filePath ?? name}
      onAuxClick={(event) => {
        if (event.button !== 1) return;
        event.preventDefault();
        void closeDesignTab(id);
      }}
    >
      <button type="button" role="tab" aria-selected={active} onClick={() => activate(id)}>
        {name}
      </button>
      <button
        type="button"
        className="vm3-icon-button small"
        aria-label={`Close ${name}`}
        onClick={() => void closeDesignTab(id)}
      >
        <i />
        <Icon name="close" size={12} />
      </button>
    </div>
  );
}

/** Where the system draws no frame; elsewhere its own buttons lie over the empty space. */
function WindowButtons() {
  const { frame } = desktop();
  const [maximized, setMaximized] = useState(false);
  useEffect(() => {
    void frame?.state().then((state) => setMaximized(state.maximized));
    return frame?.onState((state) => setMaximized(state.maximized));
  }, [frame]);
  if (!frame) return <span className="vd-window-space" aria-hidden="true" />;
  return (
    <span className="vd-window-buttons">
      <IconButton small icon="close" size={14} label="Close window" onClick={() => frame.close()} />
      <IconButton small icon="minimise" size={14} label="Minimise" onClick={() => frame.minimize()} />
      <IconButton
        small
        icon="maximise"
        size={14}
        label={maximized ? "Restore size" : "Maximise"}
        onClick={() => frame.toggleMaximize()}
      />
    </span>
  );
}
