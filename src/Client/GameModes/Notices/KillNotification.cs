/*
 * Builds the sentence that reports a death, either for this notification's label or as a string
 * for other callers. The cause selects a text through FindText, and Tell then fills in the colors
 * and names of victim and killer. A death without a separate killer is expressed by passing the
 * same player twice, which Tell recognizes by comparing the two.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows who has killed whom, and how.</summary>
public sealed class KillNotification : Notification
{
    const int UsualLength = 256;

    /// <summary>The default text for kills by other players. 0 and 1 are the victim's color and name, 2 and 3 the killer's.</summary>
    static readonly string eliminated = TM.N_("<color=#{2}>{3}</color> eliminated <color=#{0}>{1}</color>.");

    /// <summary>
    /// Replaces the weapon's usual text only if victim and killer are the same player.
    /// </summary>
    static readonly string shotHimself = TM.N_("<color=#{0}>{1}</color> shot himself with a bazooka.");

    /// <summary>
    /// Weapons supply their own texts first, and the entries below are then set by key, so they win
    /// over a weapon with the same cause. Two weapons with an obituary and the same cause would
    /// make the constructor throw.
    /// </summary>
    static readonly Dictionary<PlayerKilledByType, string> texts =
        new(ItemKinds.Weapons.Where(weapon => weapon.Obituary is not null)
            .Select(weapon => KeyValuePair.Create(weapon.Cause, weapon.Obituary!)))
    {
        [PlayerKilledByType.None] = "None",
        [PlayerKilledByType.Suicide] = TM.N_("<color=#{0}>{1}</color> respawned."),
        [PlayerKilledByType.Impact] = TM.N_("<color=#{0}>{1}</color> hit the ground too hard."),
        [PlayerKilledByType.Environmental] = TM.N_("<color=#{0}>{1}</color> was killed by the environment."),
        [PlayerKilledByType.Explosive] = TM.N_("<color=#{0}>{1}</color> blew up."),
        [PlayerKilledByType.Fire] = TM.N_("<color=#{0}>{1}</color> was burned."),
        [PlayerKilledByType.FallOffWorld] = TM.N_("<color=#{0}>{1}</color> fell off the world."),
        [PlayerKilledByType.Crushed] = TM.N_("<color=#{0}>{1}</color> was crushed."),
        [PlayerKilledByType.Ghost] = TM.N_("<color=#{0}>{1}</color> got caught by a ghost."),
        [PlayerKilledByType.AdvancedGhost] = TM.N_("<color=#{0}>{1}</color> was eliminated by an Oculus."),
    };

    public required Text Label { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.Low;

    /// <summary>Translated, with placeholders for the victim's color and name and the killer's.</summary>
    public static string GetKillText(PlayerKilledByType cause, bool shotSelf) => TM._(FindText(cause, shotSelf));

    /// <inheritdoc cref="GetKillText(PlayerKilledByType, bool)"/>
    public static string GetKillText(ParameterTable data, bool shotSelf) =>
        GetKillText(data.Get<PlayerKilledByType>(NotificationKey.Cause), shotSelf);

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        // The text is built in a stack buffer, so it must be written to the label before this
        // method returns.
        Label.Write(Tell(stackalloc char[UsualLength], FindPlayer(data, NotificationKey.Victim), FindPlayer(data, NotificationKey.Killer),
            data.Get<PlayerKilledByType>(NotificationKey.Cause)));
    }

    /// <summary>Includes markup for the team colors. If the killer has left the session, the victim is used instead.</summary>
    /// <param name="victim">Both players are given by their actor numbers.</param>
    public static string Tell(int victim, int killer, PlayerKilledByType cause)
    {
        var players = QBGameControllerBase.Game.QBPlayerContainer;
        var dead = players.GetPlayerUnsafe(victim);
        // ToString copies the text out of the stack buffer, which ends with this method.
        return Tell(stackalloc char[UsualLength], dead, players.TryGetValue(killer, out var player) ? player : dead, cause).ToString();
    }

    /// <summary>
    /// The order of the values must match placeholders 0 to 3. Texts that name only the victim
    /// simply leave 2 and 3 unused. Names are escaped because the text contains markup, which a
    /// name could otherwise change.
    /// </summary>
    static ReadOnlySpan<char> Tell(Span<char> text, QBPlayer victim, QBPlayer killer, PlayerKilledByType cause) =>
        TM.WriteTextWithValues(text, FindText(cause, shotSelf: killer == victim),
            ColorOf(victim), Text.Escape(victim.Name), ColorOf(killer), Text.Escape(killer.Name));

    /// <summary>
    /// A cause without an entry falls back to the general text, which names both players. Bazooka
    /// deaths use it too if that weapon has no obituary, unless the players shot themselves.
    /// </summary>
    static string FindText(PlayerKilledByType cause, bool shotSelf) =>
        shotSelf && cause == PlayerKilledByType.BazookaGun ? shotHimself : texts.GetValueOrDefault(cause, eliminated);

    /// <summary>
    /// The texts already contain the # before the placeholder, so the result has to fit behind it.
    /// </summary>
    static string ColorOf(QBPlayer player) => Styles.ColorToHex(Styles.GetTeamTextColor(player.Team));
}
