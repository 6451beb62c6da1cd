namespace Pavuro.Engine;

/// <summary>Something on an object that knows how much room it would like: a text, a picture.</summary>
interface IContent
{
    float WantedWidth { get; }

    /// <summary>Narrower than this it can't be.</summary>
    float LeastWidth { get; }

    float GetWantedHeight(float width);
}
