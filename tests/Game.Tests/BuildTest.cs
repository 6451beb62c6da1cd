using System.Diagnostics;

namespace Pavuro.Game.Tests;

/// <summary>What `./play`, `./test` and the others do before they begin.</summary>
public sealed class BuildTest
{
    // Compilers live on when they are done.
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

    [Fact]
    public async Task Who_builds_while_another_does_waits_for_it()
    {
        Assert.SkipUnless(Environment.GetEnvironmentVariable("PATH")!.Split(':').Any(folder => File.Exists(Path.Combine(folder, "flock"))),
            "This machine has no locks for commands.");
        string repository = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(repository, "Pavuro.slnx")))
            repository = Path.GetDirectoryName(repository)!;
        var folder = Directory.CreateTempSubdirectory("pavuro-build");
        try
        {
            File.Copy(Path.Combine(repository, "tools/setup.sh"), Path.Combine(folder.CreateSubdirectory("tools").FullName, "setup.sh"));
            File.WriteAllText(Path.Combine(folder.FullName, "dotnet"), Dotnet);
            using var bash = Process.Start(new ProcessStartInfo("bash", ["-c", Terminals]) { WorkingDirectory = folder.FullName })!;
            await bash.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(1));
            Assert.Equal(["begins", "ends", "begins", "ends", "begins", "ends", "refused"],
                File.ReadAllLines(Path.Combine(folder.FullName, "log")));
        }
        finally
        {
            folder.Delete(true);
        }
    }
}
