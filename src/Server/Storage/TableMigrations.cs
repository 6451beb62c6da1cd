namespace Pavuro.Server;

/// <summary>
/// A group of tables and its migrations. Each migration leads from one version to the next. Existing files have already run them, so never
/// change one; add another at the end.
/// </summary>
/// <param name="Name">The name under which a file stores its version.</param>
public sealed record TableMigrations(string Name, params string[] Steps);
