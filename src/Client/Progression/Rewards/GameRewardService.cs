using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>The web service that rewards who plays for a while.</summary>
public static class GameRewardService
{
    /// <summary>Asks what there is today.</summary>
    /// <param name="answered">Gets null when that can't be had.</param>
    public static void Ask(Action<GameRewardData?> answered)
    {
        var session = QBGameControllerBase.GameSessionData!;
        string address =
            $"{session.gameRewardDataURL}?profile_id={session.profileID}&planet_id={session.planetID}&token={Uri.EscapeDataString(session.token)}";
        AsyncWWWManager.WWWRequest(new GetRequest(address, request => answered(Read<GameRewardData>(request)),
            WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>Wants it.</summary>
    /// <param name="answered">Hears whether the player has got it: yes, unless the service says otherwise.</param>
    public static void Claim(Action<bool> answered)
    {
        var session = QBGameControllerBase.GameSessionData!;
        var form = new WebForm();
        form.Add("token", session.token);
        form.Add("profile_id", $"{session.profileID}");
        form.Add("planet_id", $"{session.planetID}");
        AsyncWWWManager.WWWRequest(new PostRequest(session.gameRewardURL, form,
            request => answered(request.Error.Length == 0 && !IsDenied(request.Text)), WWWRequestPriority.ExecuteWhileSyncronizing));
    }

    static bool IsDenied(string answer)
    {
        try
        {
            return JsonText.Read<Claimed>(answer) is { rewarded: false };
        }
        catch (JsonException)
        {
            return false;
        }
    }

    static T? Read<T>(WebRequest request) where T : class
    {
        if (request.Error.Length > 0)
            return null;
        try
        {
            return JsonText.Read<T>(request.Text);
        }
        catch (JsonException)
        {
            Log.Warning("The reward service isn't understood.");
            return null;
        }
    }

    sealed class Claimed
    {
        public bool rewarded = true;
    }
}

/// <summary>Today's reward, read from JSON under these names.</summary>
public sealed class GameRewardData
{
    public bool rewardEnabled;

    /// <summary>How long it takes.</summary>
    public int timeInSeconds;

    public int xp, gold;

    public override string ToString() => $"rewardEnabled {rewardEnabled}. timeInSeconds {timeInSeconds}. gold {gold}";
}
