/*
 * Builds the settings pages from two kinds of row, a choice among values and a switch. Each row
 * reads its value from the shell's `prefs` under its `name` and writes it through `setPrefs`,
 * which patches the shell before it stores anything, so the control follows at once. `name` is a
 * plain string: a misspelt one would compile and just show the standard.
 */
import { desktop, isDesktopHost } from "../../bridge/desktop.ts";
import type { DesktopPrefs } from "../../bridge/records.ts";
import { personaIDs, personas } from "../../canvas/editor/personas.ts";
import { Button, notify, PrefChoice, PrefRow, Switch } from "../../kit/index.ts";
import { setPrefs } from "../preferences.ts";
import { useShell } from "../shell.ts";
import type { StorageFigures } from "./storage-report.ts";

/**
 * A `standard` is only shown, never written, so code that reads the same key needs a default of
 * its own that agrees.
 */
export const General = () => (
  <>
    <Choice
      name="persona"
      title="New designs open in"
      standard="design"
      options={personaIDs.map((id) => [id, personas[id].label])}
    />
    <Choice
      name="autosave"
      title="Autosave a safety copy after"
      note="Safety copies go to the scratch disk and are cleared when you save or close."
      standard={4}
      options={[2, 4, 10, 30].map((seconds) => [seconds, `${seconds} s`])}
    />
    <Flag name="reopen" title="Reopen my designs when Vemble starts" />
    <Flag name="confirmClose" title="Ask before closing unsaved designs" />
  </>
);

/**
 * `reduceMotion` has to pass `standard={false}`, since a switch without it counts as on until the
 * user decides.
 */
export const Appearance = () => (
  <>
    <Choice
      name="uiScale"
      title="Interface size"
      standard={1}
      options={[
        [0.9, "Compact"],
        [1, "Standard"],
        [1.1, "Large"],
        [1.2, "Larger"],
      ]}
    />
    <Choice
      name="accent"
      title="Accent"
      standard="lilac"
      options={[
        ["lilac", "Lilac"],
        ["pink", "Shell pink"],
        ["mint", "Sea glass"],
        ["gold", "Lamplight"],
      ]}
    />
    <Choice
      name="pasteboard"
      title="Pasteboard behind artboards"
      note="A lighter pasteboard helps when judging dark designs."
      standard="night"
      options={[
        ["night", "Night"],
        ["grey", "Grey"],
        ["light", "Light"],
      ]}
    />
    <Flag
      name="reduceMotion"
      title="Reduce motion"
      note="Turns off twinkles, waves and slide-ins."
      standard={false}
    />
  </>
);

/**
 * The standards "balanced", 100 and 64 are also the defaults with which `mirror` in preferences.ts
 * fills keys that aren't set; if they differed, the page would show one value while another was in
 * force. Only the first history option carries the word "steps", as its `place` is 0. Until there
 * is a `report`, the graphics state reads "checking…".
 */
export const Performance = ({ report }: StorageFigures) => (
  <>
    <Choice
      name="quality"
      title="Canvas quality"
      note="Fast draws at screen size while you work; Best renders extra-sharp on Retina displays."
      standard="balanced"
      options={[
        ["fast", "Fast"],
        ["balanced", "Balanced"],
        ["best", "Best"],
      ]}
    />
    <Choice
      name="history"
      title="Undo history"
      note="More steps use more memory on big designs."
      standard={100}
      options={[50, 100, 200, 400].map((steps, place) => [steps, place ? `${steps}` : `${steps} steps`])}
    />
    <Choice
      name="cache"
      title="Picture cache"
      note="How many megapixels of edited photos Vemble keeps ready."
      standard={64}
      options={[
        [32, "Small"],
        [64, "Standard"],
        [160, "Large"],
        [320, "Huge"],
      ]}
    />
    <Flag
      name="gpu"
      title="Use the graphics card (GPU)"
      note={`Currently: ${report ? graphicsState(report.gpu) : "checking…"}. Turn off only if you see drawing glitches.`}
      after={() => notify("Restart Vemble to apply.")}
    />
    {isDesktopHost() && (
      <PrefRow title="Restart Vemble" note="Applies GPU changes. Your designs are kept safe.">
        <Button onClick={() => void desktop().relaunch()}>Restart</Button>
      </PrefRow>
    )}
  </>
);

/** The browser's own words are such as "disabled_software". */
const graphicsState = (gpu: string): string =>
  gpu.startsWith("enabled") ? "in use" : gpu.startsWith("disabled") ? "not in use" : gpu;

/** One that can't be stored holds until the studio closes. */
const choose = (patch: DesktopPrefs): void => void setPrefs(patch).catch(() => undefined);

interface RowProps {
  /** Key of the preferences record */
  readonly name: string;
  readonly title: string;
  readonly note?: string;
}

interface ChoiceProps extends RowProps {
  /** Shown while nothing was chosen */
  readonly standard: string | number;
  /**
   * Pairs of the value that is stored and the label that is shown.
   */
  readonly options: readonly (readonly [string | number, string])[];
}

/**
 * The patch holds just this one key; `setPrefs` lays it over the others. `name` and `standard` are
 * taken out of the props, and the rest goes on to PrefChoice unchanged.
 */
const Choice = ({ name, standard, ...row }: ChoiceProps) => (
  <PrefChoice
    {...row}
    value={useShell(({ prefs }) => prefs[name] ?? standard)}
    onChange={(value) => choose({ [name]: value })}
  />
);

interface FlagProps extends RowProps {
  readonly standard?: boolean;
  after?(): void;
}

/**
 * `??` lets a stored `false` count as a decision. With `||`, a switch whose standard is true would
 * jump back on as soon as it was turned off.
 */
const Flag = ({ name, title, note, standard = true, after }: FlagProps) => (
  <PrefRow title={title} note={note}>
    <Switch
      hideLabel
      label={title}
      checked={useShell(({ prefs }) => Boolean(prefs[name] ?? standard))}
      onChange={(on) => {
        // The shell has the new value when this returns, but storing it goes on in the background,
        // so `after` doesn't wait for it or learn whether it worked.
        choose({ [name]: on });
        after?.();
      }}
    />
  </PrefRow>
);
