namespace Pavuro.Client.UI;

/// <summary>The looks that screens share. Being built here.</summary>
public sealed class Styles : Component;
