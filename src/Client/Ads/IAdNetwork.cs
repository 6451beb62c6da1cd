using System.Collections;

namespace Pavuro.Client.Ads;

/// <summary>Has advertisements to show.</summary>
public interface IAdNetwork
{
    /// <summary>How long one takes that is small enough to stand among the player's buttons; null for those that need the screen.</summary>
    float? BriefSeconds => null;

    /// <param name="rewarded">One for which the player gets something.</param>
    bool IsReady(bool rewarded);

    /// <summary>Begins one.</summary>
    /// <param name="ended">Tells how it ended. Whatever comes after that, or too late, does no harm.</param>
    void Show(bool rewarded, Action<RewardedAdResult> ended);
}

/// <summary>For builds without a network, like this one: a picture of our own, for a moment, and the reward is the player's.</summary>
public sealed class HouseAds : IAdNetwork, IMobileAdSDK, IMobileAd
{
    const float Seconds = 1.5f;

    public float? BriefSeconds => Seconds;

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
