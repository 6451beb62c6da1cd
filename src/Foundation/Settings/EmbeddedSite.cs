namespace Pavuro.Foundation;

/// <summary>The web portals that can show the client inside their pages.</summary>
public enum EmbeddedSite
{
    None = 0,
    GameDistribution = 1,
    Poki = 2,
    Spilgames = 3,
    Y8 = 4,
}
