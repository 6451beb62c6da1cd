/*
 * Checks that SessionMemberAnalyzer reports null checks on members that throw instead of returning
 * null, and nullable return types whose value can't be null. The snippet in Find declares its own
 * OnlyInSessions attribute and a throwing Access.Game beside Access.GameOrNull, so the cases can
 * contrast the two.
 */
namespace Pavuro.Analyzers.Tests;

public class SessionMemberAnalyzerTest
{
    /// <summary>
    /// A check need not touch the member directly: a local is followed to the value it was given,
    /// also through a tuple or into a loop condition. In the GameOrNull cases the first check is
    /// fine, and the report is for Logic, which carries the attribute itself.
    /// </summary>
    [Theory]
    [InlineData("Access.Game?.Leave()")]
    [InlineData("Access.Game?.Gold = 3")]
    [InlineData("_ = Access.Game ?? other")]
    [InlineData("_ = Access.Game is null")]
    [InlineData("_ = Access.Game is { Gold: 3 }")]
    [InlineData("_ = Access.Game != null")]
    [InlineData("_ = Access.GameOrNull?.Logic?.Length")]
    [InlineData("_ = Access.GameOrNull is { Logic: not null }")]
    [InlineData("_ = Game?.Gold")]
    [InlineData("var game = Access.Game; game?.Leave()")]
    [InlineData("var (game, gold) = (Access.Game, 3); game?.Leave()")]
    [InlineData("var game = Access.Game; for (int i = 0; i < 3 && game is not null; i++) game.Leave()")]
    public void NullCheck_MemberThrowsInstead_IsReported(string statement) => Assert.NotEmpty(Find(statement));

    /// <summary>
    /// A type test or a cast with "as" can fail on a Game that is there, so checking its result is
    /// allowed.
    /// </summary>
    [Theory]
    [InlineData("Access.GameOrNull?.Leave()")]
    [InlineData("_ = Access.GameOrNull ?? Access.Game")]
    [InlineData("var game = Access.GameOrNull; _ = game is { Gold: 3 }")]
    [InlineData("_ = other is null || other != null")]
    [InlineData("_ = Access.Game == other")]
    [InlineData("_ = Access.Game is Match match")]
    [InlineData("_ = (Access.Game as Match)?.Gold")]
    public void NullCheck_NullableMember_IsAllowed(string statement) => Assert.Empty(Find(statement));

    /// <summary>
    /// The text passed to Find closes the method Test early and opens End, so the member lands at
    /// class level. In the last case Array.Find may return null, and the Access.Game in its lambda
    /// is not what Found returns.
    /// </summary>
    [Theory]
    [InlineData("Game? Found => Access.Game;", true)]
    [InlineData("Game? Find() { return Access.Game; }", true)]
    [InlineData("Game Found => Access.Game;", false)]
    [InlineData("Game? Found => Access.GameOrNull;", false)]
    [InlineData("object? Found => System.Array.Find([1], _ => Access.Game.Gold == 3);", false)]
    public void NullableReturnType_ValueIsNeverNull_IsReported(string member, bool isWrong) =>
        Assert.Equal(isWrong, Find("return; } " + member + " void End() {").Any());

    static IEnumerable<string> Find(string statement) => Analysis.Run(new SessionMemberAnalyzer(), $$"""
        #nullable enable
        using Pavuro.Foundation;
        namespace Pavuro.Foundation { class OnlyInSessionsAttribute(string find) : System.Attribute { public string Find => find; } }
        [OnlyInSessions("GameOrNull")]
        class Game
        {
            public int Gold;
            [OnlyInSessions("Find()")]
            public string Logic => "";
            public void Leave() { }
        }
        class Match : Game;
        static class Access
        {
            public static Game Game => GameOrNull ?? throw new System.InvalidOperationException();
            public static Game? GameOrNull => null;
        }
        class User
        {
            static Game Game => Access.Game;
            void Test(Game? other) { {{statement}}; }
        }
        """);
}
