/*
 * Checks how StartOptions turns the command line into a mode, a world, a session package or a
 * problem, and which player name and help text it derives. The methods are called directly,
 * without starting a game or server. A Problem of null means that the arguments were accepted.
 */
using Pavuro.Model;

namespace Pavuro.Game.Tests;

public sealed class StartOptionsTest
{
    /// <summary>
    /// `build` selects the edit mode before or after the name, and alone it leaves the world null.
    /// Spaces, umlauts and punctuation are fine within one argument.
    /// </summary>
    [Theory]
    [InlineData(QBGameMode.Edit, "Ännchens Burg", "Ännchens Burg", "build")]
    [InlineData(QBGameMode.Edit, "my_castle-2", "build", "my_castle-2")]
    [InlineData(QBGameMode.Play, "3 Türme!", "3 Türme!")]
    [InlineData(QBGameMode.Edit, null, "build")]
    [InlineData(QBGameMode.Play, "arena", "arena", "--size", "640x360")]
    public void WorldName_NotAnOption_IsAccepted(QBGameMode mode, string? world, params string[] arguments)
    {
        var options = StartOptions.Read(arguments);
        Assert.Equal((null, mode, world), (options.Problem, options.Mode, options.World));
    }

    /// <summary>
    /// An empty login gets a default name, and the last one is cut to its first 40 characters.
    /// </summary>
    [Theory]
    [InlineData("ann", "ann")]
    [InlineData("", "Player")]
    [InlineData("firstname.lastname@a-very-long-directory.example", "firstname.lastname@a-very-long-directory")]
    public void PlayerName_FromLogin_IsAlwaysValid(string login, string name) => Assert.Equal(name, StartOptions.PlayerNameFor(login));

    /// <summary>
    /// The problem names the last argument. In the third case, the first word is taken as the
    /// world, so only the second is left over.
    /// </summary>
    [Theory]
    [InlineData("--sise")]
    [InlineData("12")]
    [InlineData("Ännchens", "Burg")]
    public void StartOptions_UnknownArgument_ReportsProblem(params string[] arguments) =>
        Assert.Equal($"Unknown argument \"{arguments[^1]}\".", StartOptions.Read(arguments).Problem);

    /// <summary>
    /// A package excludes a world and the avatar, in either order, but not options such as the
    /// size. Without a problem, the expression is null and counts as false.
    /// </summary>
    [Theory]
    [InlineData(true, "pavuroPackage:abc", "arena")]
    [InlineData(true, "build", "pavuroPackage:abc")]
    [InlineData(true, "pavuroPackage:abc", "avatar")]
    [InlineData(false, "pavuroPackage:abc", "--size", "640x360")]
    public void SessionPackage_WithOtherOptions_IsRejected(bool isTold, params string[] arguments) =>
        Assert.Equal(isTold, StartOptions.Read(arguments).Problem?.Contains("has decided already") ?? false);

    /// <summary>Mail and chat programs change it, and a double click there only selects the part after the colon.</summary>
    [Theory]
    [InlineData("PavuroPackage:aHR0cDovL2Ev")]
    [InlineData("„pavuroPackage:aHR0cDovL2Ev“.")]
    [InlineData("aHR0cDovL2Ev")]
    public void SessionPackage_CopiedFromMessage_IsRecognized(string argument)
    {
        var options = StartOptions.Read([argument]);
        // All three forms, with a capital letter, within quotation marks, and without the prefix,
        // have to give the same package. World must be null, or the text was mistaken for a name.
        Assert.Equal((null, null, "pavuroPackage:aHR0cDovL2Ev"), (options.Problem, options.World, options.SessionPackage));
    }

    /// <summary>
    /// Started through `dotnet`, the help names the `play` script, otherwise the program's own
    /// file, even if its folder contains a space.
    /// </summary>
    [Theory]
    [InlineData("/usr/bin/dotnet", "./play arena", "./pavuro")]
    [InlineData("/home/ann/Pavuro 2.1/pavuro", "./pavuro arena", "./play")]
    public void Usage_StartedAsProgram_NamesThatProgram(string program, string command, string other)
    {
        string usage = StartOptions.GetUsage(program);
        Assert.Contains(command, usage);
        Assert.DoesNotContain(other, usage);
    }
}
