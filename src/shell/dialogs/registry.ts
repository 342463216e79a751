import type { ComponentType } from "react";
import { SettingsWindow } from "../settings/settings-window.tsx";
import type { ShellDialogProps } from "../shell.ts";
import { About } from "./about.tsx";
import { Report } from "./report.tsx";
import { SizeChoice } from "./size-choice.tsx";
import { WelcomeBack } from "./welcome-back.tsx";

/** By the id that `openShellDialog` names. */
export const shellDialogs: Readonly<Record<string, ComponentType<ShellDialogProps>>> = {
  new: SizeChoice,
  about: About,
  report: Report,
  restore: WelcomeBack,
  settings: SettingsWindow,
};
