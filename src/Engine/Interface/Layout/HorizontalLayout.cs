namespace Pavuro.Engine;

/// <summary>Children from left to right.</summary>
public sealed class HorizontalLayout() : LineLayout(0);
