namespace Pavuro.Server;

/// <summary>
/// Tables that belong together, and how they came to be: each step leads from one version to the next. Files out there have run these
/// steps, so they stay as they are; what has to change is one more at the end.
/// </summary>
/// <param name="Name">Under which a file remembers how far it has come.</param>
public sealed record Tables(string Name, params string[] Steps);
