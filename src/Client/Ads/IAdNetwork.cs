using System.Collections;

namespace Pavuro.Client.Ads;

/// <summary>A source of ads.</summary>
public interface IAdNetwork
{
    /// <summary>
    /// The duration of ads that are small enough to be shown among the player's buttons. Null if ads need the whole screen.
    /// </summary>
    float? BriefSeconds => null;

    /// <summary>Whether the next ad is only a placeholder, which doesn't count in statistics.</summary>
    bool IsPlaceholder => false;

    /// <param name="rewarded">Whether the ad has a reward.</param>
    bool IsReady(bool rewarded);

    /// <summary>Starts an ad.</summary>
    /// <param name="ended">Called with the result. Later or repeated calls are ignored.</param>
    void Show(bool rewarded, Action<RewardedAdResult> ended);
}

/// <summary>
/// A placeholder for builds without an ad network, such as this one. It shows an image for a moment, and the player gets the reward.
/// </summary>
public sealed class HouseAds : IAdNetwork, IMobileAdSDK, IMobileAd
{
    const float Seconds = 1.5f;

    public float? BriefSeconds => Seconds;

    public bool IsPlaceholder => true;

    public bool IsReady(bool rewarded) => true;

    public void Show(bool rewarded, Action<RewardedAdResult> ended)
    {
        RoutineHost.Start(Run());

        IEnumerator Run()
        {
            yield return Wait.Seconds(Seconds);
            ended(RewardedAdResult.RewardUnlocked);
        }
    }

    void IMobileAdSDK.Initialize(ConsentData consent)
    {
    }

    void IMobileAdSDK.Load(bool rewarded, Action<IMobileAd?> loaded) => loaded(this);

    void IMobileAd.Show(Action<RewardedAdResult> closed) => Show(false, closed);
}
