import { useEffect, useRef } from "react";
import { createStore } from "../../base/store.ts";
import { Button, Floating, Icon, notify, notifyWhile, useSlice } from "../../kit/index.ts";
import { account, checkAccount, checkIfOffline, signIn, signOut } from "../../service/account.ts";
import { hasService } from "../../service/api/request.ts";
import "./account-button.css";

const sheetOpen = createStore(false);
const close = () => sheetOpen.set(false);
export const openAccountSheet = (): void => sheetOpen.set(true);

/** Who is signed in, with a sheet that hangs under it. Absent without a service. */
export function AccountButton() {
  const button = useRef<HTMLButtonElement>(null);
  const open = useSlice(sheetOpen, (state) => state);
  const { signedIn, handle } = useSlice(account, (state) => state);
  if (!hasService()) return null;
  const signedInAs = handle ? `@${handle}` : "Account";
  return (
    <>
      <button
        type="button"
        ref={button}
        className="vm3-button quiet"
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={() => sheetOpen.set(!open)}
      >
        {signedIn ? signedInAs : "Sign in"}
      </button>
      {open && (
        <Floating
          anchor={button}
          align="end"
          role="dialog"
          aria-label="Account"
          className="vd-account-sheet"
          onClose={close}
        >
          <AccountSheet />
        </Floating>
      )}
    </>
  );
}

function AccountSheet() {
  const { signedIn, handle, name, offline } = useSlice(account, (state) => state);
  useEffect(() => void checkIfOffline(), []);
  if (!signedIn)
    return (
      <>
        <Head
          title="Posting is free with a Plimsa account"
          text="Sign in with the email you use for Plimsa."
        />
        <p>Designing never needs an account — everything you make saves on this computer.</p>
        <footer>
          <Button
            kind="primary"
            onClick={() => {
              close();
              signIn(notify);
            }}
          >
            Sign in with Plimsa
          </Button>
        </footer>
      </>
    );
  const leave = async () => {
    close();
    await notifyWhile("Signing out of Plimsa…", signOut());
    notify("Signed out of Plimsa.");
  };
  const checkAgain = async () => {
    await notifyWhile("Asking Plimsa…", checkAccount());
    const now = account.get();
    if (now.offline) notify("Plimsa can't be reached just now.", "error");
    else notify(now.signedIn ? "Checked your Plimsa account" : "Your Plimsa sign-in has ended.");
  };
  return (
    <>
      <Head title={name ?? "Signed in"} text={handle ? `@${handle}` : ""} />
      <p>
        {offline
          ? "Plimsa can't be reached just now. Posting and the Commons wait; everything else works."
          : "Signed in to Plimsa. Your designs stay on this computer until you post or share one."}
      </p>
      {/* What helps now stands last. */}
      <footer className={offline ? "turned" : undefined}>
        <Button kind={offline ? "plain" : "quiet"} onClick={() => void checkAgain()}>
          Check again
        </Button>
        <Button kind={offline ? "quiet" : "plain"} onClick={() => void leave()}>
          Sign out
        </Button>
      </footer>
    </>
  );
}

const Head = ({ title, text }: { readonly title: string; readonly text: string }) => (
  <header>
    <Icon name="plimsa" size={20} />
    <div>
      <b>{title}</b>
      <small>{text}</small>
    </div>
  </header>
);
