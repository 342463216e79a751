import { errorText } from "../../../base/error-text.ts";
import { fileNameOf } from "../../../base/file-names.ts";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { type ExportedFilm, exportProject } from "../../engine/export/export-project.ts";
import type { ExportProgress, ExportSettings } from "../../engine/export/settings.ts";
import type { SoundStore } from "../../engine/media/sound-store.ts";
import type { Player } from "../../engine/player/player.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { PresetID, RangeMode } from "./presets.ts";

/** What was chosen on the Deliver page, as it differs from what preset and project say */
interface DeliveryChoice {
  /** Null while nobody chose: then it is one of the film's shape. */
  readonly preset: PresetID | null;
  readonly changes: Partial<ExportSettings>;
  /** As it was typed, and for which preset */
  readonly name: { readonly text: string; readonly preset: PresetID } | null;
  /** Null while nobody chose: what is marked counts then. */
  readonly range: RangeMode | null;
}

interface RunningExport {
  readonly settings: ExportSettings;
  readonly progress: ExportProgress | null;
}

export interface DeliveryState {
  readonly choice: DeliveryChoice;
  readonly running: RunningExport | null;
  /** The newest picture of the running export, or of the last one, as a data URL */
  readonly preview: string | null;
  readonly saved: ExportedFilm | null;
  /** The preset of each file that was made, by the file's name */
  readonly made: ReadonlyMap<string, PresetID>;
  readonly error: string | null;
}

/** The exports of an open project, one at a time. They go on whatever page, tab or window shows. */
export interface Delivery {
  readonly state: ReadableStore<DeliveryState>;
  choose(choice: Partial<DeliveryChoice>): void;
  start(settings: ExportSettings, preset: PresetID): Promise<void>;
  cancel(): void;
  /** Asks whether a running export may end with the project; true when none runs. */
  mayEnd(): Promise<boolean>;
}

interface Delivered {
  readonly project: () => KivoProject;
  readonly sounds: SoundStore;
  /** Pauses while the sound is made, and leaves the graphics card to the export. */
  readonly player: Pick<Player, "pause" | "aside" | "sources">;
}

export function createDelivery({ project, sounds, player }: Delivered): Delivery {
  const state = createStore<DeliveryState>({
    choice: { preset: null, changes: {}, name: null, range: null },
    running: null,
    preview: null,
    saved: null,
    made: new Map(),
    error: null,
  });
  let stop: AbortController | null = null;

  const follow = (progress: ExportProgress) =>
    state.set((old) =>
      old.running
        ? { ...old, running: { ...old.running, progress }, preview: progress.preview ?? old.preview }
        : old,
    );

  return {
    state,
    choose: (choice) => state.set((old) => ({ ...old, choice: { ...old.choice, ...choice } })),
    async start(settings, preset) {
      if (stop) return;
      if (settings.to <= settings.from)
        return state.patch({ error: "There's nothing on the timeline to export yet.", saved: null });
      stop = new AbortController();
      const { signal } = stop;
      player.pause();
      player.aside = true;
      state.patch({ running: { settings, progress: null }, preview: null, saved: null, error: null });
      try {
        const saved = await exportProject(
          project(),
          settings,
          { sounds, luts: player.sources.luts },
          follow,
          signal,
        );
        state.patch({ saved });
        if (saved) {
          const file = fileNameOf(saved.path);
          state.set((old) => ({ ...old, made: new Map(old.made).set(file, preset) }));
          notify(`“${settings.name}” is rendered`, "success");
        }
      } catch (failure) {
        const error = errorText(failure, "The export stopped unexpectedly.");
        state.patch({ error });
        notify(error, "error");
      }
      stop = null;
      player.aside = false;
      state.patch({ running: null });
    },
    cancel: () => stop?.abort(),
    async mayEnd() {
      if (!stop) return true;
      const answer = await desktop().confirm({
        message: `“${state.get().running?.settings.name}” is still being rendered.`,
        detail: "If you leave now, the render is cancelled and leaves no file.",
        buttons: ["Keep rendering", "Cancel the render"],
        defaultId: 0,
        cancelId: 0,
      });
      // It may have ended while the question stood.
      return answer === 1 || !stop;
    },
  };
}
