namespace Pavuro.Engine;

enum ShapeKind : uint
{
    /// <summary>One colour.</summary>
    Plain,
    Glyph,
    Picture,

    /// <summary>A box with a soft edge: a shadow or a glow.</summary>
    Soft,
}
