/*
 * Tests what surrounds the game on the server: its web addresses, start commands, session
 * packages, purchases, log, restarts and shutdown. Some tests run a TestServer in their own
 * process, others launch pavuro-server.dll with dotnet and judge it by its output and exit code. A
 * session package links both sides: it holds a web address in Base64, which answers with the
 * session that a SimulatedClient needs to join. The data folder is the shared state by which a
 * second process or a restarted server finds the first one's data. Clients handle incoming
 * messages only while a call such as Until or Ask waits, so conditions have to be awaited before
 * results are read.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class ServicesTest
{
    [Fact]
    public async Task WebServer_Requested_ServesSessionsLevelsAndFiles()
    {
        string files = Directory.CreateTempSubdirectory("pavuro-files-").FullName;
        Directory.CreateDirectory(files + "/AssetBundles");
        File.WriteAllText(files + "/AssetBundles/tree.bundle", "wood");
        using var server = new TestServer(options => options.StreamedFiles = files);
        using var client = SimulatedClient.Join(server.Server, "Ann");
        using var web = new HttpClient();

        // Both addresses come from the session's JSON. The extra character in the third makes an
        // address that the server doesn't have, which shows that it doesn't answer OK to
        // everything.
        Assert.Equal(HttpStatusCode.OK, await Status(client.Text("pingURL")));
        Assert.Equal(HttpStatusCode.OK, await Status(client.Text("disconnectURL")));
        Assert.Equal(HttpStatusCode.NotFound, await Status(client.Text("pingURL") + "0"));

        // The part's text starts, but the closing "--a--" never comes, so a form reader hits the
        // end of the body in the middle of a value.
        var cutOff = new StringContent("--a\r\nContent-Disposition: form-data; name=\"token\"\r\n\r\nabc");
        cutOff.Headers.ContentType = new("multipart/form-data") { Parameters = { new("boundary", "a") } };
        // The body is plain ASCII. Only the header claims UTF-7, an encoding that .NET refuses by
        // default, so decoding fails before any field is read.
        var unreadable = new StringContent("a=1");
        unreadable.Headers.ContentType = new("application/x-www-form-urlencoded") { CharSet = "utf-7" };
        foreach (var content in (StringContent[])[new("{}"), cutOff, unreadable])
            using (var wrong = await web.PostAsync(client.Text("gameRewardURL"), content))
                Assert.Equal(HttpStatusCode.BadRequest, wrong.StatusCode);

        // The path is appended without a slash, so ApiAddress has to end with one. The same holds
        // for StreamedFilesAddress below.
        string api = client.JoinAnswer!.ApiAddress + "xp_level/";
        Assert.Equal("1", await web.GetStringAsync(api + "level/?profile_id=1"));
        var levels = JsonDocument.Parse(await web.GetStringAsync(api + "init_data/?profile_id=1")).RootElement;
        Assert.Equal((0, 100), (levels.GetProperty("XP").GetInt32(), levels.GetProperty("XPLevelLimits").GetProperty("NextXP").GetInt32()));

        // Index 100 also demands that the list has at least 101 entries, because a shorter one
        // throws here.
        Assert.Equal(HttpStatusCode.OK, await Status(levels.GetProperty("BadgeUrlData")[100].GetProperty("URL").GetString()!));

        string streamed = client.JoinAnswer!.StreamedFilesAddress;
        // The query mustn't become part of the file name: the file on disk is only called
        // tree.bundle.
        Assert.Equal("wood", await web.GetStringAsync(streamed + "AssetBundles/tree.bundle?version=3"));
        // The slashes are escaped because HttpClient would otherwise resolve the ".." itself and
        // the server would never see them. A path that leads out of the folder has to look like a
        // missing file.
        Assert.Equal(HttpStatusCode.NotFound, await Status(streamed + "..%2f..%2fetc%2fpasswd"));
        Directory.Delete(files, true);

        async Task<HttpStatusCode> Status(string address)
        {
            // Unlike GetStringAsync, GetAsync doesn't throw for codes such as 404, so they can be
            // compared.
            using var answer = await web.GetAsync(address);
            return answer.StatusCode;
        }
    }

    [Fact]
    public void Server_UnknownPageInArguments_DoesNotStart()
    {
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        // The page name is misspelled on purpose. ReadLine waits until the server prints a line,
        // as it does once it runs, or ends without one, which gives null.
        using var server = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder, "--page", "singup=https://example.org/join"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        // If it ignored the mistake, it would start.
        bool isServing = server.StandardOutput.ReadLine() != null;
        // Kill does nothing if the process has already ended. It only requests the end, so the
        // folder is deleted after WaitForExit. The assertion comes last, so that a server that did
        // start is gone by then.
        server.Kill();
        server.WaitForExit();
        Directory.Delete(folder, true);
        Assert.False(isServing);
    }

    [Fact]
    public void Session_LanguageSetByHost_IsUsedByClient()
    {
        using var server = new TestServer();
        // Without one, the client uses that of the player's system.
        foreach (string language in (string[])["de_DE", ""])
        {
            // The command finds the running server by its data folder, prints a package as its
            // last line and exits. TrimEnd removes the final line break, as [^1] would otherwise
            // be an empty string.
            using var client = new SimulatedClient(LetIn(language, exitCode: 0).TrimEnd().Split('\n')[^1]);
            client.Until(() => client.IsPlaying);
            Assert.Equal(language, client.Text("language"));
        }
        Assert.Equal("--language needs en_US or de_DE, not \"fr_FR\".", LetIn("fr_FR", exitCode: 1).TrimEnd());

        string LetIn(string language, int exitCode)
        {
            // For an empty language, the option is left out entirely instead of being passed with
            // an empty value.
            using var command = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", server.Options.DataFolder,
                    .. language == "" ? (string[])[] : ["--language", language]])
            {
                RedirectStandardOutput = true, RedirectStandardError = true,
            })!;
            // Output is read before waiting, as a command that can't get rid of it wouldn't exit.
            // Errors are appended, so the last line is the package only if the command reported
            // none.
            string said = command.StandardOutput.ReadToEnd() + command.StandardError.ReadToEnd();
            command.WaitForExit();
            Assert.True(command.ExitCode == exitCode, said);
            return said;
        }
    }

    // The current folder can belong to another program with settings of the same name, and a proxy can't reach this machine.
    [Fact]
    public void Server_ForeignSettingsAndProxy_StartsAndIsFound()
    {
        // The folder serves as both data folder and working directory, so a server that read its
        // settings from the latter would fail on the broken JSON.
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        File.WriteAllText(Path.Combine(folder, "appsettings.json"), "{ broken");
        using (var server = Start())
        {
            // Waiting for this line ensures that the first server runs before the second process
            // looks for it.
            Assert.StartsWith("Game on", server.StandardOutput.ReadLine());
            using (var second = Start())
                Assert.StartsWith("The server runs already", second.StandardOutput.ReadLine());
            // Disposing a Process only releases the handle. Without Kill, the server would go on
            // running and using the folder.
            server.Kill();
            server.WaitForExit();
        }
        Directory.Delete(folder, true);

        // HttpClient takes http_proxy from the environment unless told otherwise, so a request to
        // the first server would go to port 1 and fail.
        Process Start() => Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder])
        {
            WorkingDirectory = folder, RedirectStandardOutput = true, Environment = { ["http_proxy"] = "http://127.0.0.1:1" },
        })!;
    }

    [Fact]
    public void Server_RestartedAndTerminalClosed_StartsAndStopsProperly()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no signals.");
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        // The previous server is still stopping.
        var former = File.Open(Path.Combine(folder, "lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        using var server = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder, "--host", "2001:db8::1"])
        {
            RedirectStandardOutput = true,
        })!;
        // False means that the process still runs after two seconds: it waits for the lock instead
        // of giving up.
        Assert.False(server.WaitForExit(2000));
        former.Dispose();
        // The IPv6 address needs brackets, or its colons couldn't be told from the one before the
        // port.
        Assert.StartsWith("Game on [2001:db8::1]:", server.StandardOutput.ReadLine());
        server.StandardOutput.ReadLine();
        // A closing terminal sends this signal. Unhandled, it would end the process with code 129
        // (128 + 1) and leave running.json behind. Code 0 without that file proves an orderly
        // stop.
        using (var signal = Process.Start("kill", ["-HUP", $"{server.Id}"]))
            server.WaitForExit();
        Assert.Equal((0, false), (server.ExitCode, File.Exists(Path.Combine(folder, "running.json"))));
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Log_TerminalStopsReadingOrIsClosed_GameContinues()
    {
        using var terminal = new StoppedTerminal();
        using (var log = new ConsoleLog(terminal))
        {
            // This line comes first, so the log meets the exception before the server's lines and
            // has to go on writing after it.
            log.Write(StoppedTerminal.Unwritable);
            using var server = new TestServer(options => options.Log = log.Write);
            // The terminal is still blocked here. If Write waited for it, joining would never
            // finish and Continue would never be set.
            SimulatedClient.Join(server.Server, "Ann").Dispose();
            terminal.Continue.Set();
        }
        // This is checked after the log's block, so Dispose has to write the lines that are still
        // waiting before it returns.
        Assert.Contains("Ann (1) joined", terminal.ToString());
    }

    sealed class StoppedTerminal : StringWriter
    {
        public const string Unwritable = "unwritable";

        /// <summary>
        /// Once set, it stays set, so later lines pass without waiting.
        /// </summary>
        public ManualResetEventSlim Continue { get; } = new();

        public override void WriteLine(string? line)
        {
            Continue.Wait();
            if (line == Unwritable)
                throw new IOException("Input/output error");
            base.WriteLine(line);
        }
    }

    [Fact]
    public void LocalClient_PublicHostSet_UsesLoopbackAddress()
    {
        // Names that end in ".invalid" never resolve, so a client that was given the public host
        // couldn't join.
        using var server = new TestServer(static options => (options.Address, options.PublicHost) = (IPAddress.Any, "pavuro.invalid"));
        using var client = new SimulatedClient(RunningServerFile.CreateSessionPackage(server.Options.DataFolder, new() { IsHere = true })!);
        client.Until(() => client.IsPlaying);
        Assert.StartsWith("http://127.0.0.1:", client.JoinAnswer!.ApiAddress);

        Assert.StartsWith("http://pavuro.invalid:", AddressIn(RunningServerFile.CreateSessionPackage(server.Options.DataFolder, new())!));
    }

    /// <summary>Tunnels and proxies on the server's machine connect from there, and so do players who try out a start command.</summary>
    [Theory]
    [InlineData("127.0.0.1", "pavuro.invalid", "pavuro.invalid")]
    [InlineData("127.0.0.1", "localhost", "127.0.0.1")]
    // How Debian resolves the machine's own name.
    [InlineData("127.0.1.1", "pavuro.invalid", "127.0.0.1")]
    public async Task Client_RequestComesFromServersMachine_GetsAddressThatItCanReach(string connectsTo, string names, string expected)
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS() && connectsTo != "127.0.0.1", "Macs have no other loopback address.");
        using var server = new TestServer(static options => (options.Address, options.PublicHost) = (IPAddress.Any, "pavuro.invalid"));
        string package = server.Server.CreateSessionPackage(new() { IsHere = true });
        using var web = new HttpClient();
        // Only the target of the connection changes here. The Host header, set separately, tells
        // the server which name the client used, as a tunnel or proxy would pass it on.
        using var request = new HttpRequestMessage(HttpMethod.Get, AddressIn(package).Replace("127.0.0.1", connectsTo));
        request.Headers.Host = names;
        using var client = new SimulatedClient(package);
        var session = JsonDocument.Parse(await (await web.SendAsync(request)).Content.ReadAsStringAsync()).RootElement;
        Assert.StartsWith(expected + ":", session.GetProperty("serverIP").GetString());
        // The client sends its token only when it is connected, while Until runs. Set before that,
        // this one replaces the token of the session that the client fetched itself, so the join
        // answer belongs to the request above.
        client.Token = session.GetProperty("token").GetString()!;
        client.Until(() => client.IsPlaying);
        Assert.StartsWith($"http://{expected}:", client.JoinAnswer!.ApiAddress);
    }

    static string AddressIn(string package) => Encoding.UTF8.GetString(Convert.FromBase64String(package["pavuroPackage:".Length..]));

    [Fact]
    public void Purchase_Repeated_IsPaidOnceAndSaved()
    {
        using var server = new TestServer();
        const int Bouncy = 54;
        int? gold;
        using (var client = SimulatedClient.Join(server.Server, "Ann"))
        {
            int? before = client.Ask(new UpdateGold()).Read<GoldAnswer>().Gold;
            Assert.False(IsUnlocked(client));
            // The material costs 100, so 99 is the largest balance that must be refused.
            server.Server.Profiles.Find("Ann")!.Change(profile => profile.User.Gold = 99);
            Assert.Equal((short)QBPurchaseReturnCode.InsufficientFunds, Buy(client, Bouncy).ReturnCode);
            Assert.Equal(99, client.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);
            server.Server.Profiles.Find("Ann")!.Change(profile => profile.User.Gold = before!.Value);
            var answer = Buy(client, Bouncy);
            gold = answer.Read<GoldAnswer>().Gold;
            // The answer to the purchase already contains the new balance: the former one less
            // 100.
            Assert.Equal(((short)0, before - 100), (answer.ReturnCode, gold));
            Assert.Equal((short)QBPurchaseReturnCode.AlreadyPurchased, Buy(client, Bouncy).ReturnCode);
            Assert.Equal((short)QBPurchaseReturnCode.ProductSubtypeNotSold, Buy(client, 200).ReturnCode);
        }
        server.Restart();
        // Joining again after the restart shows that both the payment and the unlocked material
        // were stored.
        using var later = SimulatedClient.Join(server.Server, "Ann");
        Assert.Equal(gold, later.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);
        Assert.True(IsUnlocked(later));
        using var guest = SimulatedClient.Join(server.Server);
        Assert.Equal((short)QBPurchaseReturnCode.Failed, Buy(guest, Bouncy).ReturnCode);

        static ReceivedResponse Buy(SimulatedClient client, int material) =>
            client.Ask(new PurchaseProduct(QBProductType.MaterialUnlock, new(Material: material)));

        // Single demands exactly one such list per client, the one from joining. It doesn't show a
        // purchase made since, so only a client that joins later can prove the unlocking.
        static bool IsUnlocked(SimulatedClient client) => client.Received<MaterialsListed>().Single().Materials[Bouncy].IsUnlocked;
    }

    [Fact]
    public void SessionPackage_WriteFails_SaysWhy()
    {
        bool isBroken = false;
        // The lambda reads the variable at each write, so the server starts normally and fails
        // only after the flag is set.
        using var server = new TestServer(options => options.Writing = () => _ = isBroken ? throw new SqliteException("Broken", 10) : 0);
        isBroken = true;
        var failure = Assert.Throws<ServerStartException>(() =>
            RunningServerFile.CreateSessionPackage(server.Options.DataFolder, new() { Player = "Ann" }));
        // Writing works again before the server is disposed at the end.
        isBroken = false;
        Assert.Contains("Broken", failure.Message);
    }

    /// <summary>In most programs, a double click selects letters and digits, but no "=" after them.</summary>
    [Theory]
    [InlineData("127.1")]
    [InlineData("127.0.1")]
    [InlineData("127.0.0.1")]
    public void SessionPackage_HostNameOfAnyLength_IsOneWord(string host)
    {
        // Base64 adds "=" unless the number of bytes is divisible by 3. The hosts have 5, 7 and 9
        // characters, which leave the remainders 2, 1 and 0, so they cover each case if the rest
        // is equally long. All three mean loopback, so the guest can join.
        using var server = new TestServer(options => options.PublicHost = host);
        string package = server.Server.CreateSessionPackage(new());
        Assert.Matches("^pavuroPackage:[A-Za-z0-9]+$", package);
        using var guest = new SimulatedClient(package);
        guest.Until(() => guest.IsPlaying);
    }

    /// <summary>Hosts who had only started the game sent such start commands to players elsewhere.</summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData("pavuro.invalid", false)]
    public void StartCommand_ForThisMachineOnly_SaysSo(string? host, bool isTold)
    {
        using var server = new TestServer(options => options.PublicHost = host);
        using var command = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", server.Options.DataFolder, "--player", "Ann"])
        {
            RedirectStandardOutput = true,
        })!;
        string text = command.StandardOutput.ReadToEnd();
        Assert.Contains("\npavuroPackage:", text);
        Assert.Equal(isTold, text.Contains("Only players on this machine can join."));
    }

    [Fact]
    public void SessionPackage_ServerRestarted_StaysValid()
    {
        using var server = new TestServer();
        string package = server.Server.CreateSessionPackage(new() { Player = "Ann", Mode = QBGameMode.Edit });
        // The package contains the web port, so the restarted server has to use the same one.
        server.Options.WebPort = new Uri(server.Server.WebAddress).Port;
        for (int i = 0; i < 2; i++)
        {
            using var ann = new SimulatedClient(package);
            ann.Until(() => ann.IsPlaying);
            Assert.Equal("Ann", ann.JoinAnswer!.UserProfile.UserName);
            server.Restart();
        }
    }

    /// <summary>The server continues on another port, which it keeps. Otherwise, hosts wouldn't know why nobody can join anymore.</summary>
    [Fact]
    public void Server_FormerWebPortTaken_NamesPortOfStartCommands()
    {
        var log = new System.Collections.Concurrent.ConcurrentQueue<string>();
        using var server = new TestServer(options => options.Log = log.Enqueue);
        int port = new Uri(server.Server.WebAddress).Port;
        server.Restart();
        Assert.DoesNotContain(log, line => line.Contains("--web-port"));
        // The port has to be free before the listener below can take it.
        server.Server.Dispose();
        using var other = new TcpListener(IPAddress.Loopback, port);
        other.Start();
        server.Restart();
        Assert.Contains(log, line => line.Contains($"--web-port {port}"));
    }

    /// <summary>The server starts once with a clock that is a year ahead. Here, the sessions are a year older instead.</summary>
    [Fact]
    public void SessionPackage_ClockWasWrongForAWhile_IsValidAgain()
    {
        using var server = new TestServer();
        // The key is the last part of the address. Any "#" after it only starts an empty fragment,
        // which isn't sent to servers.
        string key = AddressIn(server.Server.CreateSessionPackage(new() { Player = "Ann" })).Split('/')[^1].TrimEnd('#');
        var opened = DateTime.UtcNow;
        // The order matters: finding the session in the second round proves that the server didn't
        // delete it when it seemed too old in the first.
        foreach (int days in (int[])[365, 0])
        {
            server.Server.Dispose();
            using (var file = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
            {
                file.Execute("UPDATE sessions SET opened = @0", opened.AddDays(-days).ToString("O"));
                file.Commit();
            }
            server.Restart();
            Assert.Equal(days == 0, server.Server.Sessions.Find(key) != null);
        }
    }

    /// <summary>On Windows, any program that is reading the file prevents this. Here, a folder of that name does.</summary>
    [Fact]
    public void Shutdown_RunningServerFileCannotBeDeleted_SavesWorld()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "castle");
        int group = ann.Create(BuiltInItem.Group, ann.World.RootIdWo)!.Value;
        string file = Path.Combine(server.Options.DataFolder, "running.json");
        File.Delete(file);
        // File.Delete fails on a folder, so the shutdown meets an error, but still has to save the
        // group created above.
        Directory.CreateDirectory(file);
        server.Server.Dispose();

        Directory.Delete(file);
        server.Restart();
        using var stored = server.Server.Worlds.Open(server.Server.Worlds.Find("castle")!.Value.Id);
        Assert.NotNull(stored.Read().Find(group));
    }

    [Fact]
    public void Server_AlreadyRunningInFolder_IsUsedBySecondGame()
    {
        using var server = new TestServer();
        string folder = server.Options.DataFolder;
        Assert.Throws<FolderInUseException>(() => GameServer.Start(new() { DataFolder = folder }));
        // Without a language, the default is used.
        string? package = RunningServerFile.CreateSessionPackage(folder,
            new() { Player = "Ann", World = "mine", Mode = QBGameMode.Edit, Language = null! });
        using (var second = new SimulatedClient(package!))
        {
            second.Until(() => second.IsPlaying);
            Assert.Equal("en_US", second.Text("language"));
        }
        var refused = Assert.Throws<ArgumentException>(() => RunningServerFile.CreateSessionPackage(folder, new() { World = "nowhere" }));
        Assert.Contains("nowhere", refused.Message);
        // Null tells the caller that no server runs in this folder, whereas an unknown world is an
        // exception, with or without the detour through the running server.
        server.Server.Dispose();
        Assert.Null(RunningServerFile.CreateSessionPackage(folder, new()));
        server.Restart();
        Assert.Throws<ArgumentException>(() => server.Server.CreateSessionPackage(new() { World = "nowhere" }));
        using var visitor = SimulatedClient.Join(server.Server, "Bob", world: "mine");
    }

    /// <summary>In a family, each has a start command for the same computer, and whoever plays first has to start the server.</summary>
    [Fact]
    public void StartCommand_ItsServerHasStopped_StartsItAgain()
    {
        using TestServer server = new(), other = new();
        string package = server.Server.CreateSessionPackage(new() { Player = "Ann" });
        // Null, because this server still runs and there is nothing to resume.
        Assert.Null(GameServer.Resume(server.Options, package));
        server.Server.Dispose();
        // The other server is stopped too, so that the null below can only come from the package
        // not being its own, not from a server that still runs.
        other.Server.Dispose();
        // A server elsewhere, or with another folder.
        Assert.Null(GameServer.Resume(other.Options, package));

        using var resumed = GameServer.Resume(server.Options, package);
        // The old package still works, so the resumed server has to offer the session at the same
        // web address.
        using var ann = new SimulatedClient(package);
        ann.Until(() => ann.IsPlaying);
        Assert.Equal(1, resumed!.Players.Count);
    }
}
