namespace Pavuro.Client.Themes;

/// <summary>The sky of old worlds. Being built here.</summary>
public sealed class SkyboxManager : Component;
