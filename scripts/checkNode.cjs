// Runs before `npm install` with whatever Node.js is installed, so it uses only old syntax.

// npm silently skips the tools' binaries for this machine if its own Node.js is older than they require.
const [, major, minor] = /\bnode\/v(\d+)\.(\d+)/.exec(process.env.npm_config_user_agent) || [];
const version = 100 * major + Number(minor);

if (version < 2019 || (version >= 2100 && version < 2212)) {
  console.error(
    `\nWith Node.js ${major}.${minor} npm leaves out what is needed here. Take 22.18 or a newer one, and try again.\n`,
  );
  process.exitCode = 1;
}
