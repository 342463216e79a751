import type { ComponentType } from "react";
import { CreateNewDialog } from "../new-designs/create-new-dialog.tsx";
import { PrintSetUp } from "../new-designs/print-set-up.tsx";
import { SettingsWindow } from "../settings/settings-window.tsx";
import type { ShellDialogProps } from "../shell.ts";
import { About } from "./about.tsx";
import { HomePalette } from "./palette.tsx";
import { Report } from "./report.tsx";
import { WelcomeBack } from "./welcome-back.tsx";

/** By the id that `openShellDialog` names. */
export const shellDialogs: Readonly<Record<string, ComponentType<ShellDialogProps>>> = {
  new: CreateNewDialog,
  print: PrintSetUp,
  about: About,
  palette: HomePalette,
  report: Report,
  restore: WelcomeBack,
  settings: SettingsWindow,
};
