import { type Studio, until } from "./studio.ts";

/** Signs somebody in by the window of the demo's own service, which must be the studio's. */
export async function signIn(studio: Studio, person: "Ottoline" | "Brennig" = "Ottoline"): Promise<void> {
  await studio.press("Sign in");
  await studio.press("Sign in with Plimsa");
  const others = () =>
    studio.page
      .context()
      .pages()
      .filter((page) => page !== studio.page);
  const login = await until(() => others()[0]);
  await login.getByRole("button", { name: `Continue as ${person}` }).click();
  await studio.page.getByRole("button", { name: `@${person.toLowerCase()}`, exact: true }).waitFor();
  // It closes by itself.
  await until(() => others().length === 0);
}
