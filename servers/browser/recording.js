// The screen recorder: takes what it is told and records nothing.
window.clarity = () => undefined;
