/*
 * Shows what there is while no design or app is in front: a greeting, the ways to start or open a
 * design, and a door to the darkroom and to each offered app. Its buttons hold no logic of their
 * own; they open a shell dialog, the file dialog or an app. The key names beside them are only
 * text, since the keys themselves are handled with the menus.
 */
import type { ReactNode } from "react";
import { keysText } from "../../base/platform.ts";
import { Beta, Icon, type IconName, useSlice } from "../../kit/index.ts";
import { CrabIcon } from "../../kit/mascots/crab.tsx";
import { account } from "../../service/account.ts";
import { offeredApps } from "../apps.ts";
import { dropHint, otherFormats } from "../offered-formats.ts";
import { openShellDialog, useShell } from "../shell.ts";
import { openApp } from "../tabs/app-tabs.ts";
import { openFromDialog } from "../tabs/open.ts";
import { HomeSky } from "./home-sky.tsx";
import "./home-screen.css";

export function HomeScreen() {
  // Any open dialog counts, whichever it is; the class lets the styles change the screen behind
  // it.
  const covered = useShell(({ dialog }) => dialog !== null);
  const apps = offeredApps();
  // May be empty, and then the greeting stands without a comma. Otherwise only the part before the
  // first space is used: "Ada Lovelace" at 9 o'clock gives "Good morning, Ada".
  const name = useSlice(account, (state) => state.name);
  return (
    <main className={`vd-home-screen ${covered ? "covered" : ""}`}>
      <HomeSky />
      <section className="vd-welcome">
        <CrabIcon size={112} wave />
        <p>
          {greeting(new Date().getHours())}
          {name && `, ${name.split(" ")[0]}`}
        </p>
        <h1>Vemble</h1>
        <Start
          primary
          icon="plus"
          label="Create new"
          keys={keysText("⌘N")}
          action={() => openShellDialog("new")}
        />
        <Start icon="folder" label="Open…" keys={keysText("⌘O")} action={() => void openFromDialog()} />
        <Start
          icon="download"
          label="Import…"
          title={otherFormats("and")}
          keys={keysText("⇧⌘I")}
          action={() => void openFromDialog("import")}
        />
        <hr />
        <Door
          name="Darkroom"
          text="Import a whole shoot, cull the keepers and develop them"
          hint={`Darkroom (${keysText("⌥⌘L")})`}
          picture={<Icon name="darkroom" size={32} />}
          action={() => openShellDialog("darkroom")}
        />
        {apps.map(({ id, name, beta, door, picture: Picture }) => (
          <Door
            key={id}
            {...door}
            name={name}
            beta={beta}
            picture={<Picture size={46} />}
            action={() => void openApp(id)}
          />
        ))}
        <p className="hint">{dropHint}</p>
      </section>
    </main>
  );
}

/**
 * Expects a local hour from 0 to 23. The limits are tested in rising order and each belongs to the
 * later greeting: 4 gives "Still up", 5 "Good morning", 12 "Good afternoon" and 18 "Good evening".
 */
export function greeting(hour: number): string {
  if (hour < 5) return "Still up";
  if (hour < 12) return "Good morning";
  return hour < 18 ? "Good afternoon" : "Good evening";
}

interface StartProps {
  readonly icon: IconName;
  readonly label: string;
  /**
   * Display text that `keysText` has already made fit for the platform; it binds no key.
   */
  readonly keys: string;
  readonly title?: string;
  readonly primary?: boolean;
  readonly action: () => void;
}

/**
 * The button's accessible name is the label alone, so the text of the key isn't read out as part
 * of it.
 */
function Start({ icon, label, keys, title, primary, action }: StartProps) {
  return (
    <button
      type="button"
      className={`vm3-button ${primary ? "primary" : "quiet"}`}
      aria-label={label}
      title={title}
      onClick={action}
    >
      <Icon name={icon} size={16} />
      {label}
      <kbd>{keys}</kbd>
    </button>
  );
}

interface DoorProps {
  readonly name: string;
  readonly text: string;
  /** Where the pointer rests on it */
  readonly hint: string;
  readonly beta?: boolean | undefined;
  readonly picture: ReactNode;
  readonly action: () => void;
}

/** The way into another part of the studio */
function Door({ name, text, hint, beta, picture, action }: DoorProps) {
  return (
    <button type="button" className="vd-door" title={hint} aria-label={name} onClick={action}>
      <i>{picture}</i>
      <span>
        <b>{name}</b>
        {beta && <Beta />}
        <small>{text}</small>
      </span>
    </button>
  );
}
