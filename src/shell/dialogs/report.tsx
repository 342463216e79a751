import { desktop } from "../../bridge/desktop.ts";
import { appName } from "../../workspace/report/design-report.tsx";
import { ReportProblemDialog } from "../../workspace/report/report-problem-dialog.tsx";
import { type ShellDialogProps, useShell } from "../shell.ts";

export function Report({ onClose }: ShellDialogProps) {
  const info = useShell((state) => state.info);
  return (
    <ReportProblemDialog
      app={appName(info?.version, info?.platform)}
      onClose={onClose}
      saveText={(suggestedName, data) => desktop().exportFile({ suggestedName, data, extension: "txt" })}
    />
  );
}
