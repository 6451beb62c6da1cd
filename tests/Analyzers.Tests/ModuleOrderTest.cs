/*
 * Checks which modules a class may use. Find compiles a tiny client whose list is World, Avatar,
 * Shop, with a class User in the area under test, and a module may use itself and those before it.
 */
namespace Pavuro.Analyzers.Tests;

public class ModuleOrderTest
{
    /// <summary>
    /// Session is not in the list and yet counts as lower than all of it: it may not use World,
    /// while World may use it.
    /// </summary>
    [Theory]
    [InlineData("Session", "using Pavuro.Client.World;", "Thing")]
    [InlineData("World", "", "Avatar.Figure")]
    [InlineData("World", "", "Pavuro.Client.Avatar.Figure")]
    [InlineData("World", "using Figure = Pavuro.Client.Avatar.Figure;", "Figure")]
    [InlineData("Avatar", "using Pavuro.Client.Shop;", "Offer")]
    public void ModuleUse_HigherModule_IsReported(string area, string usings, string type) =>
        Assert.Contains("PAVURO2", Assert.Single(Find(area, usings, type)));

    [Theory]
    [InlineData("World", "using Pavuro.Client.Session;", "Game")]
    [InlineData("World", "", "Session.Game")]
    [InlineData("Avatar", "", "World.Thing")]
    [InlineData("Shop", "using Pavuro.Client.Avatar;", "Figure")]
    public void ModuleUse_LowerOrOwnModule_IsAllowed(string area, string usings, string type) => Assert.Empty(Find(area, usings, type));

    /// <summary>
    /// World may use Session.Game as well, so the single report is about Chat itself.
    /// </summary>
    [Fact]
    public void Module_MissingInList_IsReported() => Assert.Contains("PAVURO5", Assert.Single(Find("Chat", "", "Session.Game")));

    /// <summary>
    /// User also has a field and a parameter named Avatar, like a module above World. The allowed
    /// cases for World stay empty only if such names are not taken for the namespace.
    /// </summary>
    static IEnumerable<string> Find(string area, string usings, string type) => Analysis.Run(new ModuleOrderAnalyzer(),
        "namespace Pavuro.Client { class WorldModule; class AvatarModule; class ShopModule; class GameModules { "
        + "object[] all = [new WorldModule(), new AvatarModule(), new ShopModule()]; } }",
        "namespace Pavuro.Client.Session { public class Game; }", "namespace Pavuro.Client.World { public class Thing; }",
        "namespace Pavuro.Client.Avatar { public class Figure; }", "namespace Pavuro.Client.Shop { public class Offer; }",
        $"{usings} namespace Pavuro.Client.{area}; class User {{ {type} used; int Avatar; int Sum(int Avatar) => this.Avatar + Avatar; }}");
}
