using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Social;

/// <summary>Announces a player who joined or left. Friends are announced for longer.</summary>
public abstract class PlayerNotification : Notification
{
    // Set for all subclasses by the same function of the templates.

    public Text NameLabel { get; set; } = null!;

    /// <summary>Shown for friends.</summary>
    public SceneObject FriendPlayerFrame { get; set; } = null!;

    public LevelRequirementPanel BadgeImage { get; set; } = null!;

    public sealed override NotificationLifetime Lifetime => LifeTime;

    /// <summary>Other notifications wait, because new players may immediately send a friend request.</summary>
    public sealed override float SecondsNeeded => 3;

    public sealed override bool IsAboutOthers => true;

    protected NotificationLifetime LifeTime { get; set; } = NotificationLifetime.Low;

    protected string UserName { get; private set; } = "";

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        var player = data[NotificationKey.Subject] as QBPlayer ?? FindPlayer(data, NotificationKey.Actor);
        UserName = player.Name;
        bool isFriend = QBGameControllerBase.Game.Friends?.IsFriend(player.ProfileID) == true;
        LifeTime = isFriend ? NotificationLifetime.High : NotificationLifetime.Low;
        FriendPlayerFrame.SetActive(isFriend);
        BadgeImage.SetLevel(player.Level);
    }
}

/// <summary>For players with the same language, includes the country, if the language identifies it.</summary>
public sealed class PlayerJoinedNotification : PlayerNotification
{
    /// <summary>
    /// American English is missing, because it is also the default for players whose language isn't supported, and German, because players
    /// in Austria and Switzerland use the same texts.
    /// </summary>
    static readonly Dictionary<string, string> countries = new()
    {
        ["da_DK"] = TM.N_("Denmark"),
        ["en_GB"] = TM.N_("The United Kingdom"),
        ["es_ES"] = TM.N_("Spain"),
        ["fi"] = TM.N_("Finland"),
        ["fr_FR"] = TM.N_("France"),
        ["id_ID"] = TM.N_("Indonesia"),
        ["it_IT"] = TM.N_("Italy"),
        ["nb_NO"] = TM.N_("Norway"),
        ["nl_NL"] = TM.N_("The Netherlands"),
        ["pl_PL"] = TM.N_("Poland"),
        ["pt_BR"] = TM.N_("Brazil"),
        ["ru_RU"] = TM.N_("Russia"),
        ["sv_SE"] = TM.N_("Sweden"),
        ["tr_TR"] = TM.N_("Turkey"),
        ["pt"] = TM.N_("Portugal"),
    };

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Greet();
        string region = data.GetOr(NotificationKey.Region, "");
        bool speaksAlike = region == QBGameControllerBase.GameSessionData?.language;
        if (speaksAlike)
            LifeTime = NotificationLifetime.High;
        NameLabel.Value = speaksAlike && countries.TryGetValue(region, out string? country)
            ? TM.GetTextWithValues("{0} joined from {1}", UserName, TM._(country))
            : TM.GetTextWithValues("{0} joined!", UserName);
    }

    /// <summary>Plays the sound only once if several players join at the same time.</summary>
    static void Greet()
    {
        const float Seconds = 10;
        var last = SessionState.Get<Greeting>();
        if (Time.Now < last.Time + Seconds)
            return;
        last.Time = Time.Now;
        Styles.PlayUISound(SoundStyle.PlayerJoined);
    }

    sealed class Greeting
    {
        public float Time = float.MinValue;
    }
}

public sealed class PlayerLeftNotification : PlayerNotification
{
    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        NameLabel.Value = TM.GetTextWithValues("{0} left!", UserName);
    }
}

/// <summary>A tip for the player's next action.</summary>
public sealed class PlayerTipNotification : Notification
{
    public required Text TipText { get; set; }

    public required NotificationFade Fader { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        TipText.Value = data.Get<string>(NotificationKey.Text);
        Fader.Activate();
    }
}
