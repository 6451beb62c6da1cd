namespace Pavuro.Content;

/// <summary>Opened by its name: <c>./play scene Light</c>.</summary>
sealed record TestScene(string Name, Func<IEnumerable<SceneObject>> Build);
