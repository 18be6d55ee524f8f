"""Several devices of one player: each is a game with its own data, and all have one cloud and one server."""
import subprocess

from .script import ROOT, Failure

SAVES = ["shared-saves", *(f"character-saves-character-{hero}" for hero in range(4))]
MET_ANOTHER = ["another device saved to the cloud"]  # an error in the log of one device alone


class Devices:
    """Takes the place of a `Run`. A line names its device first: `tablet menu.play`."""

    leaves_saves = False

    def __init__(self, names, folder, make_run):
        self.log = folder
        self._folder = folder
        self._server = subprocess.Popen([ROOT / "tools/content-server", folder], text=True, stdout=subprocess.PIPE)
        address = self._server.stdout.readline().strip()
        settings = {"client-saved-games": "local", "client-sign-in": "local", "saved-games": folder / "cloud",
                    "network": "local", "migration-database": f"{address}/", "identity-server": address}
        self._runs = {}
        for seed, name in enumerate(names, 1):
            (folder / name).mkdir()
            run = self._runs[name] = make_run(folder / name)
            run.take_options(f"--seed {seed} " + " ".join(f"--set {key}={value}" for key, value in settings.items()))
        first = self._runs[names[0]]
        for run in self._runs.values():
            run.join(first, MET_ANOTHER)
        self.outcome = first.outcome
        self._trust_empty_cloud(folder / names[0] / "data")

    @staticmethod
    def _trust_empty_cloud(data):
        """Else nothing is uploaded for five minutes and two launches."""
        data.mkdir()
        for save in SAVES:
            (data / f"{save}.cloud-delete-pending").write_text("nothing\n")

    def line(self, line):
        name, _, command = line.command.partition(" ")
        if name not in self._runs:
            raise Failure(f"a line begins with one of {', '.join(self._runs)}")
        word, _, rest = command.strip().partition(" ")
        if word == "quit":
            return self._runs[name].end(orderly=True)
        if word == "break":
            return self._break(self._folder / name / "data", rest)
        return self._runs[name].line(type(line)(line.place, command.strip(), line.expectations))

    @staticmethod
    def _break(data, save):
        """Something that can't be read stands in its place."""
        for file in data.glob(f"{save}*.json"):
            file.unlink()
        (data / f"{save}.json" / "in the way").mkdir(parents=True)

    def refuse_errors(self):
        for run in self._runs.values():
            run.refuse_errors()

    def other_errors(self, failure):
        return [error for run in self._runs.values() for error in run.other_errors(failure)]

    def end(self, orderly):
        for run in self._runs.values():
            run.end(orderly)

    def stop_server(self):
        self._server.kill()
        self._server.communicate()
