namespace Pavuro.Model;

public static class CommonValues
{
    /// <summary>A cube model may be sold when it is at most this alike to the item that it was made from.</summary>
    public const float CompareThreshold = 0.7f;

    /// <summary>How long a game-coin boost lasts, in milliseconds.</summary>
    public const int GameCoinBoostTime = 720_000;
}
