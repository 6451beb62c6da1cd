namespace Pavuro.Engine;

public enum BlendMode
{
    None,
    Alpha,
    Add,
    Multiply,

    /// <summary>Alpha, for colours that are multiplied with it already.</summary>
    Premultiplied,
}
