// A test against the stand-in servers first has to load them, beside the build and the other checks.
vi.setConfig({ testTimeout: 30_000 });

// What a test has begun to load arrives before its page goes: half loaded, it would fail the files after it.
afterAll(() => vi.dynamicImportSettled());
