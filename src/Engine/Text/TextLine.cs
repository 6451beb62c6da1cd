namespace Pavuro.Engine;

/// <summary>Glyphs from <paramref name="First"/> to before <paramref name="End"/>; blanks at the end don't count for the width.</summary>
readonly record struct TextLine(int First, int End, float Width);
