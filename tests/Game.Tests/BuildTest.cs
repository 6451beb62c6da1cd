/*
 * Runs the real start scripts in a temporary folder, with a small shell script in place of
 * `dotnet` that logs when a build begins and ends. Run prepares the folder, executes one of the
 * bash scripts and passes the folder and the output to the check of the test.
 */
using System.Diagnostics;

namespace Pavuro.Game.Tests;

/// <summary>The build step of `./play`, `./test` and the other scripts.</summary>
public sealed class BuildTest
{
    // The build server keeps running when the build has ended.
    const string Dotnet = """
        #!/usr/bin/env bash
        case "$*" in
            --list-sdks) echo 10.0.100 ;;
            *Broken*) exit 1 ;;
            build*)
                echo begins >>log
                while [ -f log ]; do sleep 0.1; done >/dev/null 2>&1 &
                sleep 0.3
                echo ends >>log ;;
        esac
        """;

    const string Terminals = """
        exec 2>/dev/null
        chmod +x dotnet
        PATH=$PWD:$PATH
        source tools/setup.sh
        for terminal in 1 2 3; do build src/Game & done
        wait
        build src/Broken || echo refused >>log
        """;

    // A player starts the game through a link, after the administrator has built it. Another player uses the same build.
    const string Users = """
        git init -q
        mkdir -p links src/Game/obj src/Game/bin && ln -s "$PWD/play" links/play
        touch global.json all.props all.slnx src/all.props src/Game/Game.csproj
        chmod -R a+rwX . && chmod +x dotnet play
        echo >src/Game/obj/output
        start() { setpriv --reuid ${1-12345} --regid 12345 --clear-groups env PATH="$PWD:$PATH" links/play 2>&1; }
        start
        chown -R 12345 .
        start && echo started
        rm log
        start 12346 && echo shared
        """;

    [Fact]
    public async Task Build_AnotherBuildIsRunning_WaitsForIt()
    {
        Assert.SkipUnless(Environment.GetEnvironmentVariable("PATH")!.Split(':').Any(folder => File.Exists(Path.Combine(folder, "flock"))),
            "This computer doesn't have flock.");
        // Each build takes 0.3 s, so overlapping ones would log "begins" twice in a row. The
        // background process of the first build is still alive then and must not hold up the
        // others.
        await Run(Terminals, (folder, _) => Assert.Equal(["begins", "ends", "begins", "ends", "begins", "ends", "refused"],
            File.ReadAllLines(Path.Combine(folder, "log"))));
    }

    [Fact]
    public async Task Build_OutputOfAnotherUser_IsUsedOrCanBeTakenOver()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess, "Only root can act as another user.");
        await Run(Users, (_, output) =>
        {
            // The first start fails with a single line, the advice to take over the files. After
            // the chown, the same user builds and starts. The third start, by user 12346, prints
            // no "Building" because the output is up to date.
            string[] lines = output.TrimEnd().Split('\n');
            Assert.Contains("sudo chown -R 12345", lines[0]);
            Assert.Equal(["Building. The first time that takes a minute or two.", "started", "shared"], lines[1..]);
        });
    }

    static async Task Run(string script, Action<string, string> check)
    {
        string repository = AppContext.BaseDirectory;
        // Climbs from the test's output folder to the one with the solution. Without a solution
        // above it, the path becomes null and Path.Combine throws.
        while (!File.Exists(Path.Combine(repository, "Pavuro.slnx")))
            repository = Path.GetDirectoryName(repository)!;
        var folder = Directory.CreateTempSubdirectory("pavuro-build");
        try
        {
            folder.CreateSubdirectory("tools");
            foreach (string file in (string[])["play", "tools/setup.sh"])
                File.Copy(Path.Combine(repository, file), Path.Combine(folder.FullName, file));
            File.WriteAllText(Path.Combine(folder.FullName, "dotnet"), Dotnet);
            // LC_ALL=C keeps the messages of the tools in English.
            using var bash = Process.Start(new ProcessStartInfo("bash", ["-c", script])
            {
                WorkingDirectory = folder.FullName, RedirectStandardOutput = true, Environment = { ["LC_ALL"] = "C" },
            })!;
            // Reading starts before the wait, since bash would block on a full pipe. It ends
            // although the background process lives on, because that one writes to /dev/null.
            var output = bash.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
            // A build that waits for a lock forever fails here after a minute.
            await bash.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(1));
            check(folder.FullName, await output);
        }
        finally
        {
            // This also removes the log, which ends the background loops that watch it.
            folder.Delete(true);
        }
    }
}
