namespace Pavuro.Content;

/// <summary>A scene that is opened by name: <c>./play scene Light</c>.</summary>
sealed record TestScene(string Name, Func<IEnumerable<SceneObject>> Build);
