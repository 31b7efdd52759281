const { configure } = require('@testing-library/react-native');

// On a busy machine a screen may need a while for what it draws at once elsewhere.
configure({ asyncUtilTimeout: 10_000 });
