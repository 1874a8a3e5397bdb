// A test against the stand-in servers first has to load them, beside the build and the other checks.
vi.setConfig({ testTimeout: 30_000 });
