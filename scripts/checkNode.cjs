// Runs before `npm install` with whatever Node.js is installed, so it uses only old syntax.

// npm silently skips the tools' binaries for this machine if its own Node.js is older than they require.
const [, major, minor] = /\bnode\/v(\d+)\.(\d+)/.exec(process.env.npm_config_user_agent) || [];
const version = 100 * major + Number(minor);

if (version < 2019 || (version >= 2100 && version < 2212)) {
  console.error(
    `\nnpm can't install all packages with Node.js ${major}.${minor}. Use Node.js 22.18 or later.\n`,
  );
  process.exitCode = 1;
}
