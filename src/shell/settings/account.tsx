/*
 * Tells in the settings whether the user is signed in and leads on to the account sheet. It reads
 * the shared account state, so the row changes as soon as that does. Managing the account means
 * leaving the settings: their dialog closes first, and the sheet opens in a later task.
 */
import { Button, Icon, useSlice } from "../../kit/index.ts";
import { account } from "../../service/account.ts";
import { openAccountSheet } from "../account/account-button.tsx";
import { closeShellDialog } from "../shell.ts";

export function Account() {
  const { signedIn, handle } = useSlice(account, (state) => state);
  const manage = () => {
    closeShellDialog();
    // The dialog gives the focus back first, which would close the sheet again.
    setTimeout(openAccountSheet);
  };
  return (
    <>
      <div className="vm3-row">
        <Icon name="plimsa" size={20} />
        <b>{signedIn ? `Signed in${handle ? ` as @${handle}` : ""}` : "Not signed in"}</b>
      </div>
      <footer>
        <Button kind="primary" onClick={manage}>
          Manage account
        </Button>
      </footer>
    </>
  );
}
