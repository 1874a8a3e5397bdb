// A test against the stand-in servers first has to load them, beside the build and the other checks.
vi.setConfig({ testTimeout: 30_000 });

// Waits for the modules that a test has begun to load: half loaded when its page closes, they would fail the
// test files after it.
afterAll(() => vi.dynamicImportSettled());
