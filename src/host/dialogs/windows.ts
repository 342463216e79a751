import type { FileFilter } from "../../bridge/records.ts";
import type { Machine } from "../machine.ts";
import { chooseName } from "./choose-name.ts";
import type { Dialogs } from "./dialogs.ts";

/** The dialogs of Windows, by its own shell. Values travel as one encoded argument, never as script text. */
export function windowsDialogs(machine: Machine): Dialogs {
  const script = async (body: string, values: Record<string, unknown>): Promise<string[]> => {
    const data = Buffer.from(JSON.stringify(values)).toString("base64");
    const text = `
      [Console]::OutputEncoding = [Text.Encoding]::UTF8
      Add-Type -AssemblyName System.Windows.Forms
      $v = [Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('${data}')) | ConvertFrom-Json
      $top = New-Object Windows.Forms.Form -Property @{ TopMost = $true }
      ${body}`;
    const encoded = Buffer.from(text, "utf16le").toString("base64");
    const { code, output } = await machine.run("powershell.exe", [
      ...["-NoProfile", "-STA", "-WindowStyle", "Hidden", "-EncodedCommand", encoded],
    ]);
    return code === 0 ? output.split(/\r?\n/).filter(Boolean) : [];
  };
  const filterText = (filters: readonly FileFilter[]) =>
    filters
      .map(({ name, endings }) => `${name}|${endings.map((ending) => `*.${ending}`).join(";")}`)
      .join("|");

  const dialogs: Dialogs = {
    open: ({ title, folder, filters, multiple }) =>
      script(
        `$d = New-Object Windows.Forms.OpenFileDialog
         $d.Title = $v.title; $d.InitialDirectory = $v.folder; $d.Filter = $v.filter; $d.Multiselect = $v.multiple
         if ($d.ShowDialog($top) -eq 'OK') { $d.FileNames }`,
        { title, folder, multiple, filter: filterText(filters) },
      ),
    save(question) {
      const { title, filters } = question;
      const pick = async (folder: string, name: string) => {
        const chosen = await script(
          `$d = New-Object Windows.Forms.SaveFileDialog
           $d.Title = $v.title; $d.InitialDirectory = $v.folder; $d.FileName = $v.name; $d.Filter = $v.filter
           if ($d.ShowDialog($top) -eq 'OK') { $d.FileName }`,
          { title, folder, name, filter: filterText(filters) },
        );
        return chosen[0];
      };
      return chooseName(question, { pick, ask: dialogs.ask, asks: true });
    },
    async folder({ title, folder }) {
      const [chosen] = await script(
        `$d = New-Object Windows.Forms.FolderBrowserDialog
         $d.Description = $v.title; $d.SelectedPath = $v.folder
         if ($d.ShowDialog($top) -eq 'OK') { $d.SelectedPath }`,
        { title, folder },
      );
      return chosen ?? null;
    },
    /** The system's box has fixed button texts, so this one is a small form with ours. */
    async ask({ message, detail = "", buttons, cancelId = 1, defaultId = 0 }) {
      const [pressed] = await script(
        `$f = New-Object Windows.Forms.Form -Property @{ Text = 'Vemble'; TopMost = $true; AutoSize = $true
           FormBorderStyle = 'FixedDialog'; StartPosition = 'CenterScreen'; MinimizeBox = $false; MaximizeBox = $false }
         $p = New-Object Windows.Forms.FlowLayoutPanel -Property @{ FlowDirection = 'TopDown'; AutoSize = $true; Padding = 16 }
         foreach ($t in $v.texts) { $l = New-Object Windows.Forms.Label -Property @{ Text = $t; AutoSize = $true
           MaximumSize = '420,0'; Margin = '0,0,0,12' }; $p.Controls.Add($l) }
         $r = New-Object Windows.Forms.FlowLayoutPanel -Property @{ AutoSize = $true }
         $script:pressed = $v.cancel
         for ($i = 0; $i -lt $v.buttons.Count; $i++) {
           $b = New-Object Windows.Forms.Button -Property @{ Text = $v.buttons[$i]; Tag = $i; AutoSize = $true }
           $b.Add_Click({ $script:pressed = $this.Tag; $f.Close() }); $r.Controls.Add($b)
           if ($i -eq $v.standard) { $f.AcceptButton = $b } }
         $p.Controls.Add($r); $f.Controls.Add($p); [void]$f.ShowDialog(); $script:pressed`,
        { texts: [message, detail].filter(Boolean), buttons, cancel: cancelId, standard: defaultId },
      );
      return pressed === undefined ? cancelId : Number(pressed);
    },
  };
  return dialogs;
}
