using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class DeathTest
{
    [Fact]
    public void Others_read_of_a_death_once_in_a_life()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        int died = 0;
        // Whom she hasn't touched she can't have killed.
        Send();
        ann.Ask(new UpdateGold());
        Assert.Empty(ann.Heard<GameMsgPosted>());
        for (int life = 0; life < 2; life++)
        {
            eve.Until(() => server.Server.Time - died > 2100);
            died = server.Server.Time;
            ann.HasHit(eve.Actor);
            SetMode(SpawnRoleModeType.Playing);
            SetMode(SpawnRoleModeType.Dead);
            // A package that comes twice, or somebody who wants to give away points.
            Send();
            Send();
            // Nor does it help to be alive again at once.
            SetMode(SpawnRoleModeType.Playing);
            Send();
        }
        eve.Ask(new UpdateGold());
        ann.Ask(new UpdateGold());
        Assert.Equal(2, ann.Heard<GameMsgPosted>().Count());
        var notices = ann.Heard<NotificationPosted>().Where(notice => notice.Type == NotificationType.Kill).ToArray();
        Assert.Equal(2, notices.Length);
        // Only what a notice of a death tells.
        Assert.Equal(3, notices[0].Data.Count);
        Assert.DoesNotContain(eve.Heard<GameMsgPosted>(), _ => true);

        void Send()
        {
            eve.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, new() { { 0, eve.Actor }, { 1, ann.Actor }, { 2, (byte)PlayerKilledByType.Sword } }));
            eve.Send(new PostNotification(NotificationType.Kill, new() { { 7, eve.Actor }, { 6, ann.Actor }, { 8, (byte)PlayerKilledByType.Sword }, { 1, "<size=300>" } }));
        }

        void SetMode(SpawnRoleModeType mode) => eve.Send(new UpdateWorldObjectRunTimeData(eve.Figure, new() { { "spawnRoleModeType", (int)mode } }));
    }
}
