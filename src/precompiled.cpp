// Holds the precompiled headers that targets share.
