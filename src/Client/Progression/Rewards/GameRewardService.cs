using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>The web service that rewards players for playing for some time.</summary>
public static class GameRewardService
{
    /// <summary>Requests today's reward.</summary>
    /// <param name="answered">Receives null if the request failed.</param>
    public static void Ask(Action<GameRewardData?> answered)
    {
        var session = QBGameControllerBase.GameSessionData!;
        string address =
            $"{session.gameRewardDataURL}?profile_id={session.profileID}&planet_id={session.planetID}&token={Uri.EscapeDataString(session.token)}";
        AsyncWWWManager.WWWRequest(new GetRequest(address, request => answered(Read<GameRewardData>(request)),
            WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>Claims the reward.</summary>
    /// <param name="answered">Receives whether the player has got the reward, which is assumed unless the service says otherwise.</param>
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
            Log.Warning("Invalid response from the reward service.");
            return null;
        }
    }

    sealed class Claimed
    {
        public bool rewarded = true;
    }
}

/// <summary>Today's reward. The member names are the keys in the JSON.</summary>
public sealed class GameRewardData
{
    public bool rewardEnabled;

    /// <summary>The required playing time.</summary>
    public int timeInSeconds;

    public int xp, gold;

    public override string ToString() => $"rewardEnabled {rewardEnabled}. timeInSeconds {timeInSeconds}. gold {gold}";
}
